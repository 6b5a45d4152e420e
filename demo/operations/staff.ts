/*
 * Manages employees, their departments, roles and rights. Roles and individual rights are assigned
 * to an employee per organisation, while the rights of a role apply to the role itself; heldRights
 * supplies the resulting set for an employee. Requests can name another organisation through
 * chosenOrg, and the lists accept -1 for all of them. Updates of roles and of role rights replace
 * the whole previous set, whereas individual rights are changed one at a time.
 */
import { passwordKept, type user } from '../../records/user'
import { rightRecords } from '../../records/right-groups'
import { entity, type EntityRules } from '../entity'
import { Refusal, type Call, type Operations } from '../operation'
import { isOpen } from '../query'
import { heldRights, needRight, organisationsOf } from '../rights'
import type { Row } from '../table'

type User = typeof user

/** Fields that only administrators can change on their own record. */
const reviewed = ['UserName', 'Status', 'UserType', 'StartWorkDate', 'StuffCode', 'ProfessionalPost', 'DutySettingFlag'] as const

const rules: EntityRules<User> = {
  search: ['UserName', 'Mobile'],
  filters: {
    // Employees are found under each organisation they belong to, not only the one in their
    // record.
    OrgID: (user, asked, { clinic }) => organisationsOf(clinic, user).has(Number(asked)),
    NameMobile: ({ UserName, Mobile }, asked) => UserName.includes(asked) || Mobile.includes(asked),
  },
  // Pages receive a fixed marker instead of the stored value. When a form sends the marker back,
  // check removes the field, so saving other changes doesn't overwrite the password.
  view: () => ({ PasswordSalt: passwordKept }),
  listed: ({ ID, Status_Name }, { clinic }) => ({
    Status: Status_Name,
    DepartmentID: clinic.userDepartments.rows
      .filter(({ UserID }) => UserID === ID)
      .map(({ DepartmentID }) => clinic.departments.find(DepartmentID)?.DepartmentName)
      .join(' '),
  }),
  check(fields, call, before) {
    // For a new employee there is no previous row, so all rows are compared. An edited row is left
    // out, or it would collide with its own name and number.
    const others = call.clinic.users.rows.filter((other) => other !== before)
    // Empty login names and mobile numbers aren't compared, so several employees can go without.
    if (others.some(({ LoginName }) => LoginName && LoginName === fields.LoginName)) throw new Refusal('该用户名已被使用！')
    if (others.some(({ Mobile }) => Mobile && Mobile === fields.Mobile)) throw new Refusal('该手机号已被其他员工使用！')
    if (fields.PasswordSalt === passwordKept) delete fields.PasswordSalt
    // A field that wasn't sent, or was sent with its old value, is no change. A complete form can
    // thus be saved without the right as long as its reviewed fields are the same.
    const changes = (field: keyof User) => fields[field] !== undefined && fields[field] !== before?.[field]
    if (before && (before.ID !== call.user.ID || reviewed.some(changes))) needRight(call, 'User')
    // This also applies to those with the User right, so that they can't disable their own
    // account.
    if (before?.ID === call.user.ID && changes('Status')) throw new Refusal('不能修改自己的使用状态！')
  },
}
const users = entity('users', rules)

/** Reads the ids in a text such as "3, 5". */
const ids = (text = '') => text.split(',').map(Number).filter(Boolean)

/** Returns the rows in both places where pages expect them. */
const both = (rows: readonly object[]) => ({ rows, data: { items: rows }, records: rows.length, total: rows.length })

/**
 * The text "-1" is passed on as the number -1; only a missing or empty OrgID falls back to the
 * caller's organisation.
 */
const chosenOrg = ({ params, orgID }: Call) => (params.OrgID ? Number(params.OrgID) : orgID)

/**
 * Finds active employees with a right in at least one of the chosen organisations. Someone who
 * holds it in two of them is still listed once.
 */
export function holders(call: Call, operationID: number): Row<User>[] {
  const { clinic } = call
  const orgID = chosenOrg(call)
  const orgs = orgID === -1 ? clinic.organisations.rows.map(({ ID }) => ID) : [orgID]
  return clinic.users.rows.filter(({ ID, Status }) => Status === 1 && orgs.some((org) => heldRights(clinic, ID, org).has(operationID)))
}

const roles = entity('roles', {
  // Only used when the role is created.
  view: () => ({ InheritID: undefined }),
  usedBy: [['userRoles', 'RoleID', '已有员工使用该角色，不能删除！']],
})

export const operations: Operations = {
  ...users,
  UserDelete(call) {
    if (Number(call.params.ID) !== call.user.ID) needRight(call, 'User')
    return users.UserDelete!(call)
  },

  ...roles,
  RoleNew(call) {
    const answer = roles.RoleNew!(call)
    // The view hides InheritID from the answer, so the new role is read from the end of the table.
    // Its rights are copied once; later changes to the other role don't carry over.
    const { ID: RoleID, InheritID } = call.clinic.roles.rows.at(-1)!
    const { roleRights } = call.clinic
    // The filter makes a separate array first, so adding rows to the table doesn't lengthen the
    // loop.
    for (const { OperationID } of roleRights.rows.filter((held) => held.RoleID === InheritID)) roleRights.add({ RoleID, OperationID })
    return answer
  },
  RoleOperationList({ clinic, params }) {
    const held = new Set(clinic.roleRights.rows.filter(({ RoleID }) => RoleID === Number(params.RoleID)).map(({ OperationID }) => OperationID))
    // The rights follow the order of rightRecords, and IDs without an entry there are left out.
    return both(rightRecords.filter(({ ID }) => held.has(ID)).map((right) => ({ ...right, value: right.ID })))
  },
  RoleOperationUpdate({ clinic, params }) {
    const role = clinic.roles.find(params.RoleID)
    if (!role) throw new Refusal('角色不存在！')
    // The list must be complete: rights it doesn't name are removed, and an empty list leaves the
    // role with none.
    clinic.roleRights.replace(({ RoleID }) => RoleID === role.ID, ids(params.DetailList).map((OperationID) => ({ RoleID: role.ID, OperationID })))
    return { msg: '更新成功!' }
  },

  /** The employees with a right, or the rights of an employee. */
  UserOperationList(call) {
    const { clinic, params } = call
    if (!isOpen(params.UserID)) {
      const held = heldRights(clinic, Number(params.UserID), chosenOrg(call))
      return both(rightRecords.filter(({ ID }) => held.has(ID)).map((right) => ({ ...right, value: right.ID })))
    }
    // A missing code becomes null, so that it can't match an entry that has no code either. If no
    // right is found, the list is empty.
    const asked = rightRecords.find(({ ID, OperationCode }) => ID === Number(params.OperationID) || OperationCode === (params.OperationCode || null))
    const found = asked ? holders(call, asked.ID) : []
    return both(found.map(({ ID, UserName }) => ({ ID, value: ID, name: UserName, UserName })))
  },
  UserOperationUpdate(call) {
    const { clinic, params } = call
    const [UserID, OrgID] = [Number(params.UserID), chosenOrg(call)]
    const change = (OperationID: number, Held: 0 | 1) => {
      // There is one row per employee, organisation and right. Taking a right away keeps the row
      // with Held 0 instead of deleting it.
      const row = clinic.userRights.rows.find((row) => row.UserID === UserID && row.OrgID === OrgID && row.OperationID === OperationID)
      if (row) row.Held = Held
      else clinic.userRights.add({ UserID, OrgID, OperationID, Held })
    }
    // Removals come last, so an ID in both lists ends up as not held.
    for (const id of ids(params.DetailListAdd)) change(id, 1)
    for (const id of ids(params.DetailListDec)) change(id, 0)
    return { msg: '更新成功!' }
  },

  /** The roles of an employee, or the employees with a role. */
  UserRoleList(call) {
    const { clinic, params } = call
    const orgID = chosenOrg(call)
    const rows = clinic.userRoles.rows.filter((row) =>
      (orgID === -1 || row.OrgID === orgID)
      && (isOpen(params.UserID) || row.UserID === Number(params.UserID))
      && (isOpen(params.RoleID) || row.RoleID === Number(params.RoleID)))
    // With a UserID the values are roles, otherwise employees. ID is that of the assignment in
    // both cases.
    return both(rows.map(({ ID, UserID, RoleID }) => params.UserID
      ? { ID, value: RoleID, name: clinic.roles.find(RoleID)?.RoleName }
      : { ID, value: UserID, name: clinic.users.find(UserID)?.UserName }))
  },
  UserRoleUpdate(call) {
    const { clinic, params } = call
    const [UserID, OrgID] = [Number(params.UserID), chosenOrg(call)]
    const isOld = (row: { UserID: number; OrgID: number }) => row.UserID === UserID && row.OrgID === OrgID
    // Only the roles in the chosen organisation are replaced; those held elsewhere stay.
    clinic.userRoles.replace(isOld, ids(params.DetailList).map((RoleID) => ({ UserID, OrgID, RoleID })))
    return { msg: '更新成功!' }
  },

  ...entity('userDepartments'),
  // Takes the employee and the department instead of the row's own ID, unlike the generated
  // operation it replaces.
  UserDepartmentDelete({ clinic, params }) {
    clinic.userDepartments.replace((row) => row.UserID === Number(params.UserID) && row.DepartmentID === Number(params.DepartmentID), [])
    return { msg: '删除成功!' }
  },
}
