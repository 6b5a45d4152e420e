/*
 * Configures the screens for roles and two lists of employees, by right and by role. A tapped role
 * hands its ID on in a filter, and its rights are then shown first as groups and then one by one,
 * both through the same template. The statistics start with a chosen right or role of 2, which is
 * written with its text in defliters and again in fliterlist, so a new default must be set in both
 * places.
 */
import type { FormItem } from '../form-types'
import { field, line, lines, small } from '../row-text'
import type { Area } from '../types'

/**
 * Used by both page_add and page_info, so the limit of 30 characters holds for new and changed
 * roles alike.
 */
const roleName: FormItem = {
  label: '角色名称',
  field_value: 'RoleName',
  showtype: 'inputedit',
  checktype: ['require', 'StrMaxLength:30'],
  errorMsg: '角色名称: 请最多输入30个字符，不可为空',
}

/**
 * Has no checktype, so it may stay empty and no length is enforced here.
 */
const note: FormItem = { label: '角色备注', field_value: 'Note', showtype: 'textedit' }

/**
 * InheritID is offered only in page_add, where 0 with the text 无 stands for no inheritance;
 * page_info edits just the name and the note. UserRole_set and UserAuth_Opera_Info share a
 * template and differ by Action, rightGroups against rights.
 */
export const Roleset = {
  page_list: {
    title: '角色设置',
    // Builds the row by hand because the mark beside the name depends on the role.
    draw(row) {
      // Accepts the flag as the text 是 or as the number 1. Anything else, including 0 and a
      // missing value, counts as not built in.
      const isBuiltIn = row.BuiltIn === '是' || row.BuiltIn === 1
      return lines(line([field(row, 'RoleName'), isBuiltIn && small(' (内置)', 'grey')], small('权限设置')))
    },
    defaultMsg: '暂无角色',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Roleset.page_add' },
    nextstep: {
      steptemplate: 'app/setting/UserRoleList',
      screen: 'settings.Roleset.UserRole_set',
      // The organisation comes from the session, not from the row, and the role's name travels
      // under the key UserName. A row with ID 7 and RoleName 前台, opened in organisation 3, gives {
      // UserName: '前台', RoleID: 7, OrgID: 3 }.
      extras: (row, { session }) => ({ fliter: { UserName: row.RoleName, RoleID: row.ID, OrgID: session.orgID } }),
    },
    listApiname: 'RoleList',
  },

  page_add: {
    title: '添加角色',
    info_edit: true,
    updateApiname: 'RoleNew',
    form_item: [
      roleName,
      {
        label: '权限继承',
        field_value: 'InheritID',
        field_text: 'InheritID_Name',
        showtype: 'datapicker',
        checktype: ['checkPicker'],
        dic_type: 'Apidata',
        dic_name: 'RoleList',
        dic_field: 'RoleName',
        defaultvalue: 0,
        defaulttext: '无',
        haveNulldata: true,
      },
      note,
    ],
  },

  UserRole_set: {
    title: '角色权限',
    Action: 'rightGroups',
    btn_del: true,
    btn_setting: true,
    defaultMsg: '暂无任何权限',
    nextstep: { steptemplate: 'app/setting/UserRoleList', screen: 'settings.Roleset.UserAuth_Opera_Info' },
  },

  page_info: {
    title: '角色设置',
    info_edit: true,
    getinfoApiname: 'RoleInfo',
    updateApiname: 'RoleUpdate',
    form_item: [roleName, note],
  },

  UserAuth_Opera_Info: {
    title: '角色权限明细',
    Action: 'rights',
    part_edit: true,
    defaultMsg: '暂无任何权限',
  },
} satisfies Area

/** The employees with a certain right. */
export const Auth_statistics = {
  page_list: {
    title: '权限统计',
    defaultMsg: '无具有权限的员工',
    nopaging: true,
    listApiname: 'UserOperationList',
    sendsAll: true,
    listfliter: { AppFlag: 1 },
    defliters: [
      {
        field_key: 'OperationID',
        field_value: 2,
        allText: '档案管理 - 技师',
        msgShow: true,
        value: '档案管理 - 技师',
      },
    ],
    isflitersMsg: true,
    list_item: { label: { type: 'field', value: 'name' } },
    fliterlist: [
      {
        FilterType: 'datapicker',
        layer: 2,
        FieldName: 'OperationID',
        label: '权限',
        dic_type: 'CustomDic',
        dic_name: 'GetAuthLAll',
        levelparam: [
          { field: 'OperationTypeID', fieldname: 'OperationTypeID_Name' },
          {
            field: 'OperationID',
            fieldname: 'OperationID_Name',
            defaultvalue: 2,
            defaulttext: '档案管理 - 技师',
            refer: true,
          },
        ],
      },
    ],
  },
} satisfies Area

/** The employees with a certain role. */
export const Role_statistics = {
  page_list: {
    title: '角色统计',
    defaultMsg: '无具有角色的员工',
    nopaging: true,
    listApiname: 'UserRoleList',
    sendsAll: true,
    defliters: [{ field_key: 'RoleID', field_value: 2, allText: '技师', msgShow: true, value: '技师' }],
    isflitersMsg: true,
    list_item: { label: { type: 'field', value: 'name' } },
    fliterlist: [
      {
        FilterType: 'datapicker',
        FieldName: 'RoleID',
        label: '角色',
        defaultvalue: 2,
        defaulttext: '技师',
        dic_type: 'Apidata',
        dic_name: 'RoleList',
        dic_field: 'RoleName',
        selectall: true,
        selectall_text: '所有角色',
      },
    ],
  },
} satisfies Area
