/*
 * Configures the screens for employees: the list, registration, basic details, work details,
 * charge categories, roles and rights. The form items declared first are shared by page_add and
 * page_infoText, which copy an item where they need other rules or defaults, so the shared objects
 * stay unchanged. Several steps read UserInfo and save through UserUpdate, each with its own part
 * of the employee. The alsoSent functions add values that the form itself would not send.
 */
import type { LinkCheck } from '../../lib/linked-checks'
import type { Params } from '../../records/catalogue'
import { chargeCategories, onePhoto, withDefaults } from '../common'
import type { FormItem } from '../form-types'
import { field, line, lines, small } from '../row-text'
import type { Row } from '../row-types'
import type { Area } from '../types'

/** The login name to save: the user's name for new or renamed employees. Others keep their login name. */
const loginName = ({ UserName }: Params, _data: Params, stored?: Row): Params =>
  (UserName === undefined || UserName === stored?.UserName ? {} : { LoginName: UserName })

/**
 * A change here also changes how the employee signs in, because both forms use loginName. If 林晓雯
 * is stored and 林雯 is saved, LoginName 林雯 goes along; if the name is unchanged, nothing is added.
 */
const name: FormItem = {
  label: '姓名',
  field_value: 'UserName',
  isOwnFixed: true,
  showtype: 'inputedit',
  checktype: ['require', 'StrMaxLength:30'],
  errorMsg: '姓名: 请最多输入30个字符，不可为空',
}

/**
 * Required both at registration and in the basic details, with the same rule of 11 digits.
 */
const mobile: FormItem = {
  label: '手机',
  field_value: 'Mobile',
  showtype: 'inputedit',
  checktype: ['require', 'phone'],
  errorMsg: '手机: 请输入11位数字手机号，不可为空',
}

/**
 * Has neither a default nor a message of its own. The registration form adds both in a copy,
 * starting at the first entry; page_infoText takes the item as it is, so a missing value there is
 * not filled in silently.
 */
const sex: FormItem = {
  label: '性别',
  field_value: 'Sex',
  field_text: 'Sex_Name',
  showtype: 'datapicker',
  checktype: ['require'],
  dic_name: 'Sex',
}

/**
 * Optional at registration, since there is no checktype here. page_infoText adds the require and
 * date rules in a copy. wheelstart is not a default value; it concerns only the picker's wheel.
 */
const birthday: FormItem = { label: '出生日期', field_value: 'Birthday', showtype: 'datepicker', wheelstart: '1990-01-01' }

/**
 * Stays optional in both forms, unlike the items of origin, which page_infoText makes required.
 */
const nativePlace: FormItem = {
  label: '籍贯',
  field_value: 'NativePlace',
  showtype: 'inputedit',
  checktype: ['StrMaxLength:30'],
  errorMsg: '籍贯: 请输入最多30个字符或者为空',
}

/**
 * Carries no rules, because the two forms differ. Registration presets Country and Nation and lets
 * the other two stay empty. page_infoText sets checktype to require on each item, which would
 * replace a rule added here. An employee registered without an education therefore needs one
 * before the basic details can be saved.
 */
const origin: FormItem[] = [
  {
    label: '国籍及地区',
    field_value: 'Country',
    field_text: 'Country_Name',
    showtype: 'datapicker',
    dic_name: 'Guoji',
  },
  {
    label: '民族',
    field_value: 'Nation',
    field_text: 'Nation_Name',
    showtype: 'datapicker',
    dic_name: 'MinZhu',
  },
  {
    label: '政治面貌',
    field_value: 'PoliticalStatus',
    field_text: 'PoliticalStatus_Name',
    showtype: 'datapicker',
    dic_name: 'ZhengZhi',
  },
  {
    label: '教育背景',
    field_value: 'Education',
    field_text: 'Education_Name',
    showtype: 'datapicker',
    dic_name: 'edubackground',
  },
]

/**
 * Both forms end with these items, unchanged. None of them is required; the rules only limit
 * length and check the form of the email address. LoginNote is also shown in examineSetting and
 * can be edited in page_info_examine, so those steps work on the same value.
 */
const contactAndWork: FormItem[] = [
  {
    label: '邮箱',
    field_value: 'Email',
    showtype: 'inputedit',
    checktype: ['email', 'StrMaxLength:50'],
    errorMsg: '邮箱: 请输入正确的邮箱信息，最多50个字符或者为空',
  },
  {
    label: '地址',
    field_value: 'Address',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:100'],
    errorMsg: '地址: 请最多输入100个字符或者为空',
  },
  {
    label: '其他联系方式',
    field_value: 'OtherConnection',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:100'],
    errorMsg: '其他联系方式: 请最多输入100个字符或者为空',
  },
  {
    label: '专业方向',
    field_value: 'ProfessionalResearch',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:100'],
    errorMsg: '专业方向: 请最多输入100个字符或者为空',
  },
  {
    label: '职称',
    field_value: 'Post',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:30'],
    errorMsg: '职称: 请输入最多30个字符或者为空',
  },
  {
    label: '注册说明',
    field_value: 'LoginNote',
    showtype: 'textedit',
    checktype: ['StrMaxLength:100'],
    errorMsg: '说明: 请最多输入100个字符或者为空',
  },
  { label: '工作经历', field_value: 'Experience', showtype: 'textedit' },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
  { label: '照片', field_value: 'ImageFile', showtype: 'Photo', group_no: 1, upsetting: onePhoto },
]

/**
 * Only Birthday is a field of the form; currentDate stands for today, hence nums is 1, where a
 * comparison of two fields has 2. With <= a birthday of today passes and one of tomorrow is
 * refused.
 */
const bornByToday: LinkCheck = {
  Action: 'compare',
  nums: 1,
  type: 'date',
  pareValue: ['Birthday', 'currentDate'],
  checktype: '<=',
  msg: '出生日期不可大于当天 !',
  dynamic: ['Birthday'],
}

/**
 * The list starts with Status 1, shown as 正常, until another status or all are picked. A password
 * is required at registration, but in page_infoText it may be left empty to keep the old one, so
 * that form has only a minimum length of 6. page_info_examine takes DutySettingFlag from the
 * form's data, because the switch depends on DutyFunction and may not be shown. Rights open in two
 * steps, first the groups and then the single rights.
 */
export const User_manage = {
  page_list: {
    title: '员工管理',
    // Puts the name and, in small type, the status on a single line.
    draw: (row) => lines(line(field(row, 'UserName'), small(field(row, 'Status')))),
    defaultMsg: '未有员工列表!',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.User_manage.page_add' },
    nextstep: { steptemplate: 'app/setting/user_message' },
    listApiname: 'UserList',
    sendsAll: true,
    defliters: [
      { field_key: 'OrgID', field_value: 'OrgID' },
      { field_key: 'Status', field_value: 'Status' },
    ],
    isflitersMsg: true,
    is_CurrentPage_Fliter: true,
    fliterlist: [
      {
        FilterType: 'datapicker',
        FieldName: 'Status',
        label: '使用状态',
        defaultvalue: 1,
        defaulttext: '正常',
        dic_name: 'RegistStatus',
        selectall: true,
        selectall_text: '所有注册人员',
      },
    ],
    Currentfliter: { OrgID: -1 },
    Currentfliter_Msg: [{ all: '所有机构' }],
  },

  page_add: {
    title: '员工登记',
    info_edit: true,
    updateApiname: 'UserNew',
    alsoSent: loginName,
    imgType: '_m',
    form_item: [
      name,
      {
        label: '密码',
        field_value: 'PasswordSalt',
        showtype: 'inputedit',
        ispassword: true,
        checktype: ['require', 'random_password', 'StrMaxLength:225'],
        errorMsg: '密码: 请输入至少6位密码 (字母或数字)',
      },
      mobile,
      { ...sex, defaultvalue: 'firstData', errorMsg: '请选择性别' },
      birthday,
      nativePlace,
      ...withDefaults(origin, { Country: 'firstData', Nation: 'firstData' }),
      ...contactAndWork,
    ],
    linkcheck: bornByToday,
    gotoview: {
      steptemplate: 'app/setting/examineSetting',
      // Ignores its arguments and tells the next page only that it was reached by adding an
      // employee.
      extras: () => ({ Action: 'add' }),
    },
  },

  examineSetting: {
    title: '审核设置',
    getinfoApiname: 'UserInfo',
    updateApiname: 'UserUpdate',
    form_item: [
      { label: '姓名', field_value: 'UserName', showtype: 'justshow' },
      { label: '当前状态', field_value: 'Status', field_text: 'Status_Name', showtype: 'justshow' },
      { label: '所属单位', field_value: 'OrgID', field_text: 'OrgID_Name', showtype: 'justshow' },
      { label: '注册说明', field_value: 'LoginNote', showtype: 'justshow' },
    ],
  },

  page_infoText: {
    title: '员工基本信息',
    info_edit: true,
    getinfoApiname: 'UserInfo',
    updateApiname: 'UserUpdate',
    alsoSent: loginName,
    imgType: '_m',
    form_item: [
      { label: '用户名', field_value: 'LoginName', showtype: 'justshow', isSubmit: true },
      name,
      {
        label: '密码',
        field_value: 'PasswordSalt',
        showtype: 'inputedit',
        ispassword: true,
        isSecret: true,
        nulltext: '不修改请留空',
        checktype: ['StrMinLength:6'],
        errorMsg: '密码: 请至少输入6位数',
      },
      mobile,
      {
        label: '所属单位',
        field_value: 'OrgID',
        isOwnFixed: true,
        field_text: 'OrgID_Name',
        showtype: 'datapicker',
        checktype: ['require'],
        dic_type: 'Apidata',
        dic_name: 'OrgList',
        dic_field: 'OrgName',
      },
      sex,
      { ...birthday, checktype: ['require', 'date'] },
      nativePlace,
      ...origin.map((item): FormItem => ({ ...item, checktype: ['require'] })),
      ...contactAndWork,
    ],
    linkcheck: bornByToday,
  },

  page_info_examine: {
    title: '审核信息',
    getinfoApiname: 'UserInfo',
    updateApiname: 'UserUpdate',
    // Sends the switch even while it is hidden.
    alsoSent: (_params, { DutySettingFlag }) => ({ DutySettingFlag }),
    form_item: [
      {
        label: '员工类型',
        field_value: 'UserType',
        field_text: 'UserType_Name',
        showtype: 'datapicker',
        dic_name: 'UserType',
      },
      { label: '上岗日期', field_value: 'StartWorkDate', showtype: 'datepicker', checktype: ['require', 'date'] },
      {
        label: '工号',
        field_value: 'StuffCode',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:30'],
        errorMsg: '工号: 请最多输入30个字符或者为空',
      },
      {
        label: '职务',
        field_value: 'ProfessionalPost',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:100'],
        errorMsg: '职务: 请最多输入100个字符或者为空',
      },
      // The page sets `DutyFunction` if the organisation restricts sign-ins to shifts.
      { label: '仅限上班时间使用', field_value: 'DutySettingFlag', showtype: 'kzswitch', showlink: 'DutyFunction' },
      { label: '注册说明', field_value: 'LoginNote', showtype: 'textedit', group_no: 1 },
    ],
  },

  page_info_Department: {
    title: '收费大类信息',
    Action: 'categories',
    part_del: true,
    defaultMsg: '暂无收费大类',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.User_manage.page_add_Department' },
  },

  page_add_Department: {
    title: '添加收费大类',
    info_edit: true,
    updateApiname: 'UserDepartmentNew',
    form_item: [
      {
        label: '收费大类',
        field_value: 'DepartmentID',
        field_text: 'DepartmentName',
        showtype: 'datapicker',
        checktype: ['require'],
        ...chargeCategories,
      },
    ],
  },

  UserRole_Info: {
    title: '角色',
    Action: 'roles',
    part_del: true,
    defaultMsg: '暂无角色',
  },

  UserAuth_Info: {
    title: '个性化权限',
    Action: 'rightGroups',
    defaultMsg: '暂无任何权限',
    nextstep: { steptemplate: 'app/setting/UserRoleList', screen: 'settings.User_manage.UserAuth_Opera_Info' },
  },

  UserAuth_Opera_Info: {
    title: '权限明细',
    Action: 'rights',
    part_edit: true,
    defaultMsg: '暂无任何权限',
  },
} satisfies Area
