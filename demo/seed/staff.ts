/*
 * Fills the clinic with roles, employees, departments, workstations, shifts and duties, and lists
 * the accounts that can be used to sign in. Roles and their rights are written first, because
 * people are then hired with a role number. Duties come last, since they are derived from the
 * finished user table. Numbers written as literals depend on the order of insertion, so a new role
 * or employee belongs at the end of its list.
 */
import { rightRecords } from '../../records/right-groups'
import type { Right } from '../../records/rights'
import { appSettings } from '../app-settings'
import type { Clinic } from '../clinic'

export interface SignIn {
  LoginName: string
  PasswordSalt: string
  who: string
}

const PasswordSalt = '123456'

/**
 * Both this list and `hire` take the password from the same constant, so a listed account matches
 * its seeded user. The rows are inferred as plain string arrays, hence the defaults in the
 * destructuring.
 */
export const signIns: readonly SignIn[] = [
  ['admin', '管理员，有全部权限，可切换两个单位'],
  ['doctor', '技师'],
  ['nurse', '辅助人员，配合技师工作'],
  ['reception', '前台，没有统计和设置'],
  ['newcomer', '新注册的员工，等待审核'],
  ['offduty', '当前没有排班的员工，只能进入首页和我的'],
].map(([LoginName = '', who = '']) => ({ LoginName, PasswordSalt, who }))

const visitRights: Right[] = ['CaseCenter', 'PredatepCenter', 'ServiceRecordEditAndDelete', 'ReturnRecordCenter', 'HealthPlanCenter', 'OutmadeCenter']
const deskRights: Right[] = [
  'CaseCenter', 'PatientNewOnly', 'PatientEditAndDelete', 'ViewMobile', 'PredatepCenter', 'RegisterRecordCenter', 'ServiceRecordAllList',
  'FeeCenter', 'FeeAllList', 'FeeReceive', 'CustomerCenter', 'PrepaySale', 'Prefer', 'MessageRecord', 'KeepAccounts', 'ReturnRecordCenter',
]

/**
 * The position counts: `hire` gives a role as its place in this list, starting from 1, and the
 * first two are marked as built in.
 */
const roles: readonly (readonly [name: string, rights: readonly Right[] | 'all'])[] = [
  ['管理员', 'all'],
  ['技师', ['Doctor', 'ViewMobile', 'FeeCenter', 'CustomerCenter', ...visitRights]],
  ['辅助人员', ['Nurse', 'SterilizeManage', 'OutStorage', 'Stock', ...visitRights]],
  ['前台', deskRights],
  ['洽谈师', ['Talk', 'CaseCenter', 'FeeCenter', 'CustomerCenter', 'Prefer', 'PrepaySale']],
]

export function seedStaff(clinic: Clinic): void {
  roles.forEach(([RoleName, rights], at) => {
    const { ID: RoleID } = clinic.roles.add({ RoleName, BuiltIn: at < 2 ? 1 : 0 })
    // Records without an `OperationCode` are left out, even for 'all'. A code that no record
    // carries grants nothing and raises no error.
    const held = rightRecords.filter(({ OperationCode }) => OperationCode && (rights === 'all' || rights.includes(OperationCode)))
    for (const { ID: OperationID } of held) clinic.roleRights.add({ RoleID, OperationID })
  })

  // `more` is spread last, so it can replace any default, such as `Status` or the password. Role 0
  // means that the person gets no role.
  const hire = (LoginName: string, UserName: string, RoleID: number, more: Partial<Clinic['users']['rows'][number]> = {}) => {
    // The number of existing users makes the phone number unique: the first user gets 13900000001,
    // the tenth 13900000010.
    const Mobile = `139000000${String(clinic.users.rows.length + 1).padStart(2, '0')}`
    const person = { Birthday: '1990-06-18', Country: 'CHN', Nation: '01', PoliticalStatus: 1, Education: 3 }
    const user = clinic.users.add({ LoginName, UserName, PasswordSalt, Mobile, Status: 1, ...person, ...more })
    // The organisation is read from the stored user, because few callers pass one.
    if (RoleID) clinic.userRoles.add({ UserID: user.ID, RoleID, OrgID: user.OrgID })
    return user.ID
  }
  // Other seeds refer to users by number, such as 4 for the nurse who orders gloves, so these
  // calls must keep their order.
  const admin = hire('admin', '陈思远', 1, { Sex: 1, Post: '院长' })
  // A second assignment in organisation 2 lets the administrator switch between both units.
  clinic.userRoles.add({ UserID: admin, RoleID: 1, OrgID: 2 })
  const doctor = hire('doctor', '林晓雯', 2, { Sex: 2, Post: '主治医师', Workstation: 1, ProfessionalResearch: '牙体牙髓' })
  const implantologist = hire('doctor2', '李明轩', 2, { Post: '副主任医师', Workstation: 2, ProfessionalResearch: '种植修复' })
  hire('nurse', '赵小燕', 3, { Sex: 2, CooperateDoctor: doctor, Workstation: 1 })
  hire('reception', '王丽娜', 4, { Sex: 2 })
  hire('talk', '周雨桐', 5, { Sex: 2 })
  hire('newcomer', '孙一凡', 0, { Status: 0, LoginNote: '新入职的口腔助理，请审核。' })
  hire('offduty', '吴建国', 3, { DutySettingFlag: 1 })
  hire('left', '郑海涛', 2, { Status: 9, LoginNote: '已离职' })
  hire(appSettings.demonstration.LoginName, '体验用户', 1, { PasswordSalt: appSettings.demonstration.PasswordSalt })
  hire('branch', '何静怡', 2, { Sex: 2, OrgID: 2 })
  hire('doctor3', '周文涛', 2, { Post: '主治医师', ProfessionalResearch: '牙周' })
  hire('doctor4', '沈佳怡', 2, { Sex: 2, Post: '住院医师', ProfessionalResearch: '儿童牙科' })
  // With them the staff fill more than a page.
  hire('nurse2', '罗文静', 3, { Sex: 2 })
  hire('nurse3', '高敏', 3, { Sex: 2 })
  hire('reception2', '唐嘉怡', 4, { Sex: 2 })

  for (const [UserID, DepartmentID] of [[doctor, 1], [implantologist, 1], [implantologist, 4]] as const) {
    clinic.userDepartments.add({ UserID, DepartmentID })
  }

  for (const WorkstationName of ['1号椅位', '2号椅位', '3号椅位']) clinic.workstations.add({ WorkstationName })
  clinic.workstations.add({ WorkstationName: '1号椅位', OrgID: 2 })

  const shifts = [['08:30:00', '12:00:00'], ['13:00:00', '17:30:00'], ['17:30:00', '21:00:00']] as const
  // Shifts are numbered from 0, and the duties below refer to these numbers.
  shifts.forEach(([StartTime, EndTime], ScheduleNo) => clinic.shifts.add({ ScheduleNo, StartTime, EndTime }))
  const ownShifts: Partial<Record<string, number[]>> = { doctor3: [1, 2], doctor4: [0] }
  for (const { ID: UserID, LoginName, Status, OrgID } of clinic.users.rows) {
    // Leaves out the newcomer (0), the former employee (9) and the branch's doctor, besides
    // 'offduty', who shall have no duty.
    if (Status !== 1 || OrgID !== 1 || LoginName === 'offduty') continue
    for (const WeekNo of [1, 2, 3, 4, 5, 6]) {
      for (const WeekScheduleNo of ownShifts[LoginName] ?? [0, 1]) clinic.duties.add({ UserID, WeekNo, WeekScheduleNo })
    }
  }
}
