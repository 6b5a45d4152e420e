import type { Code } from '../lib/values'
import type { CodeList, Refers, Stamps } from './fields'
import { table } from './table'

export const Sex: CodeList = { 1: '男', 2: '女' }
export const RegistStatus: CodeList = { 0: '未审核', 1: '正常', 2: '审核未通过', 9: '停用' }
export const Guoji: CodeList = { CHN: '中国', HKG: '中国香港', MAC: '中国澳门', TWN: '中国台湾', ZZZ: '其他' }
export const MinZhu: CodeList = { '01': '汉族', '02': '蒙古族', '03': '回族', '04': '藏族', '05': '维吾尔族', '06': '苗族', '07': '彝族', '08': '壮族', '09': '布依族' }
export const ZhengZhi: CodeList = { 1: '群众', 2: '共青团员', 3: '中共党员', 4: '民主党派', 9: '其他' }
export const edubackground: CodeList = { 1: '高中及以下', 2: '大专', 3: '本科', 4: '硕士', 5: '博士' }
export const UserType: CodeList = { 0: '员工', 1: '管理员' }

/** The possible decisions about an employee, by the current state (`of`). */
export const decisions = [
  { label: '通过', Status: 1, of: [0, 2, 9] },
  { label: '不通过', Status: 2, of: [0] },
  { label: '停用', Status: 9, of: [1] },
] as const

/** An employee. */
export const user = {
  LoginName: '',
  UserName: '',
  PasswordSalt: '',
  Mobile: '',
  Status: 0,
  UserType: 0,
  StartWorkDate: '',
  /** The employee's number. */
  StuffCode: '',
  ProfessionalPost: '',
  /** 1: can only work during shifts, if the organisation uses a duty roster. */
  DutySettingFlag: 0,
  Sex: 1,
  Birthday: '',
  NativePlace: '',
  Country: 0 as Code,
  Nation: 0 as Code,
  PoliticalStatus: 0,
  Education: 0,
  Email: '',
  Address: '',
  OtherConnection: '',
  ProfessionalResearch: '',
  Post: '',
  LoginNote: '',
  Experience: '',
  Note: '',
  ImageFile: '',
  FileDirectory: '',
  Workstation: 0,
  /** The technician that an assistant works with. */
  CooperateDoctor: 0,
  /** Personal settings for some pages, as JSON. */
  personalSetting: '',
}

type Fields = typeof user
export type User = Fields & Stamps

/** An employee in lists. */
export type UserRow = Pick<Fields, 'UserName' | 'Mobile'> & Partial<Omit<Fields & Stamps, 'Status'>> & {
  ID: number
  /** The names of the employee's charge categories. */
  DepartmentID?: string
}

const role = { RoleName: '', BuiltIn: 0, InheritID: 0, Note: '' }

/** A user's role in one organisation. */
const userRole = { UserID: 0, RoleID: 0 }

const roleRight = { RoleID: 0, OperationID: 0 }

/** A right that differs from the user's roles. `Held` 1: granted, 0: withdrawn. */
const userRight = { UserID: 0, OperationID: 0, Held: 1 }

/** A charge category that a user works in. */
const userDepartment = { UserID: 0, DepartmentID: 0 }

export const refers = {
  Status: RegistStatus, Country: Guoji, Nation: MinZhu, PoliticalStatus: ZhengZhi, Education: edubackground,
  Workstation: 'workstations', InheritID: 'roles', CooperateDoctor: 'users',
} satisfies Refers

export const tables = {
  users: table('User', user, { title: 'UserName', takes: { List: ['NameMobile'], New: ['HasMobile'] }, lists: { Status: '', DepartmentID: '' } }),
  roles: table('Role', role, { title: 'RoleName' }),
  userRoles: table('UserRole', userRole, { verbs: [] }),
  roleRights: table('RoleOperation', roleRight, { verbs: [] }),
  userRights: table('UserOperation', userRight, { verbs: [] }),
  userDepartments: table('UserDepartment', userDepartment, { verbs: ['List', 'New', 'Delete'], adds: { DepartmentName: '' } }),
}

/** Stands for the stored password, which the server doesn't return. The server keeps the password if it receives this text. */
export const passwordKept = '______'
