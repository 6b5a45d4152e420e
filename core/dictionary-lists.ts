/*
 * Describes picker lists as data: an entry gives the requests it needs and a function that turns
 * their replies into items. `loadApidic` calls `asks` with the signed-in user and the current
 * organisation, sends the requests one after another, and hands the replies to `build` in the same
 * order. The positions that `build` destructures must therefore match the order in `asks`. Small
 * factories cover lists made from one flat reply, one reply with levels, or no reply; lists that
 * combine or rearrange rows are written out.
 */
import { getArraybykey } from '../lib/lists'
import { pickerLevels, pickerTree, type Asker, type Choice, type PickerLevel, type PickerRow } from '../lib/pickers'
import { orderOf, type OperationName, type Params } from '../records/catalogue'

/** A request for building a list. */
interface Ask {
  operation: OperationName
  data: Params
}

/** A picker list: the requests, and how to build its items from the replies. */
interface NamedList {
  asks: (asker: Asker) => Ask[]
  build: (replies: PickerRow[], asker: Asker) => Choice[]
}

/**
 * A missing reply, or one without `items`, counts as no rows, so the builders need no check of
 * their own.
 */
const rowsOf = (reply?: PickerRow): PickerRow[] => (reply?.items as PickerRow[] | undefined) ?? []
/**
 * The casts convert nothing: a row without the field gives an item whose value or text is
 * undefined.
 */
const item = (row: PickerRow, valuefield: string, namefield: string): Choice => ({ value: row[valuefield] as number, text: row[namefield] as string })

/** One item per row, in the server's order. */
const plain = (ask: (asker: Asker) => Ask, valuefield: string, namefield: string): NamedList => ({
  asks: (asker) => [ask(asker)],
  build: ([reply]) => rowsOf(reply).map((row) => item(row, valuefield, namefield)),
})

/** A list with levels from a single operation. */
const grouped = (operation: OperationName, levels: PickerLevel[]): NamedList => ({
  asks: () => [{ operation, data: orderOf(operation) }],
  // Each row carries the ids and names of its parents, and `levels` runs from the outermost to the
  // innermost. A service type 8 with `DepartmentID` 1 becomes item 8 under item 1.
  build: ([reply]) => pickerLevels(rowsOf(reply), levels),
})

/**
 * With no requests to send, `loadApidic` goes straight to `build`, which creates new items on each
 * call.
 */
const fixed = (...texts: [value: number, text: string][]): NamedList => ({
  asks: () => [],
  build: () => texts.map(([value, text]) => ({ value, text })),
})

/**
 * `where` is spread last, so it can add to or replace the parameters above it. `GetUserList` adds
 * the organisation; `GetUserList2` adds nothing.
 */
const users = (where: (asker: Asker) => Params) =>
  plain((asker) => ({
    operation: 'UserList',
    data: { Status: 1, sidx: 'Createtime', sord: 'desc', ...where(asker) },
  }), 'ID', 'UserName')

/** The employees with a right. */
const holders = (OperationCode: string): Ask => ({ operation: 'UserOperationList', data: { AppFlag: 1, OperationCode } })

/**
 * Zero, null and empty text count as unnamed too.
 */
const isNamed = (field: string) => (row: PickerRow) => Boolean(row[field])
const department: PickerLevel = { valuefield: 'DepartmentID', namefield: 'DepartmentName' }

export const namedLists = {
  GetUserList: users(({ orgID }) => ({ OrgID: orgID })),
  GetUserList2: users(() => ({})),
  GetUserOperation_Doctor: plain(() => holders('Doctor'), 'ID', 'name'),
  GetUserOperation_Nurse: plain(() => holders('Nurse'), 'ID', 'name'),
  GetUserOperation_Talk: plain(() => holders('Talk'), 'ID', 'name'),

  Get_AllPrepayType: {
    asks: () => [{ operation: 'PrepayTypeList', data: {} }],
    // The item with value 0 is there even if the server returns no types.
    build: ([types]) => [{ value: 0, text: '自定义' }, ...rowsOf(types).map((row) => item(row, 'ID', 'PrepayTypeName'))],
  },

  /** Departments with their service types. Omits departments without any. */
  GetDepartment_ServiceType: {
    asks: () => [
      { operation: 'DepartmentList', data: { page: -1, rows: -1, BuiltIn: 0 } },
      { operation: 'ServiceTypeList', data: { page: -1, rows: -1 } },
    ],
    // The first argument supplies the top level, the last one the rows below it, matched by
    // `parentfield`. The filter drops a department whether its `children` are missing or empty.
    build: ([departments, types]) => pickerTree(rowsOf(departments), [
      { valuefield: 'ID', namefield: 'DepartmentName' },
      { valuefield: 'ID', namefield: 'ServiceTypeName', parentfield: 'DepartmentID' },
    ], rowsOf(types)).filter(({ children }) => children?.length),
  },
  GetServiceTypeList: grouped('ServiceTypeList', [department, { valuefield: 'ID', namefield: 'ServiceTypeName' }]),

  /** The services of the clinic's own departments, by department and type. */
  ServiceList: {
    asks: () => [
      { operation: 'ServiceList', data: {} },
      { operation: 'DepartmentList', data: { ...orderOf('DepartmentList'), BuiltIn: 0 } },
    ],
    // Services already carry their department's name, so the second reply serves as a filter
    // alone. If it lists departments 1 and 2, a service of department 9 is dropped; if it is
    // empty, no service is left.
    build: ([services, departments]) => pickerLevels(
      rowsOf(services).filter((service) => getArraybykey(rowsOf(departments), 'ID', service.DepartmentID).length),
      [department, { valuefield: 'ServiceTypeID', namefield: 'ServiceTypeName' }, { valuefield: 'ID', namefield: 'ServiceName' }],
    ),
  },

  /** Template classes with their subclasses. Each class is also the first item of its own subclasses. */
  GetMessageTapleList: {
    asks: () => [{ operation: 'MessageTapleList', data: { ContentType: 1 } }],
    build: ([reply]) => {
      const rows = rowsOf(reply).filter(isNamed('Content'))
      const level = { valuefield: 'ID', namefield: 'Content' }
      // A row without a `ParentID`, or with 0, is a class. Class 1 with subclass 2 gets the
      // children 1 and 2, so that the class itself can be chosen on the second level; a class
      // without subclasses gets itself as its one child.
      return pickerTree(rows.filter((row) => !row.ParentID), [level, { ...level, parentfield: 'ParentID' }], rows)
        .map(({ value, text, children = [] }) => ({ value, text, children: [{ value, text }, ...children] }))
    },
  },

  /** Rights by group. Omits the registration centre if the clinic doesn't register guests. */
  GetAuthLAll: {
    asks: () => [
      { operation: 'GetAuthLAll', data: {} },
      { operation: 'AppSetupInfo', data: {} },
    ],
    build: ([rights, setup]) => {
      // The setup reply is a single record, so it is read directly and not through `rowsOf`.
      const isOffered = (row: PickerRow) => row.OperationCode !== 'RegisterRecordCenter' || Boolean(setup?.Register)
      const rows = rowsOf(rights).filter(isNamed('OperationName'))
      const level = { valuefield: 'ID', namefield: 'OperationName' }
      // `isOffered` filters the lower level but not the groups, so a group whose one right is left
      // out still appears, with empty `children`. `extra` copies the `OperationCode` onto the
      // items of the second level.
      return pickerTree(
        rows.filter((row) => !row.PareantID),
        [level, { ...level, parentfield: 'PareantID', extra: ['OperationCode'] }],
        rows.filter(isOffered),
      )
    },
  },

  GetKeepAccountsTypeList: grouped('KeepAccountsTypeList', [
    { valuefield: 'InComeOrExpensesFlag', namefield: 'InComeOrExpensesFlag_Name' },
    { valuefield: 'ID', namefield: 'KeepAccountsName' },
  ]),

  /** Technicians with their charge categories, or all categories if they have none. The user comes first. */
  GetDoctorDepartmentList: {
    asks: () => [
      holders('Doctor'),
      { operation: 'UserDepartmentList', data: orderOf('UserDepartmentList') },
      { operation: 'DepartmentList', data: { BuiltIn: 0 } },
    ],
    build: ([doctors, own, departments], { user }) => {
      const all = rowsOf(departments).map((row) => item(row, 'ID', 'DepartmentName'))
      const items = pickerTree(rowsOf(doctors).filter(isNamed('name')), [
        { valuefield: 'ID', namefield: 'name' },
        { ...department, parentfield: 'UserID' },
      ], rowsOf(own).filter(isNamed('DepartmentName')))
      // These technicians share one `all` array, so changing the children of one would change them
      // for the others.
      for (const doctor of items) if (!doctor.children?.length) doctor.children = all
      const isUser = ({ value }: Choice) => value === user.UserID
      // Two filters instead of a sort keep the server's order among the rest. If the user isn't a
      // technician, the order stays as it was.
      return [...items.filter(isUser), ...items.filter((doctor) => !isUser(doctor))]
    },
  },

  isYesOrNo: fixed([1, '是'], [0, '否']),
  RecordStatus: fixed([0, '未审核'], [1, '已审核']),
  NonStandartPayFlag: fixed([0, '采用标准项目明细收费'], [1, '采用非标准项目明细收费']),
  FeeDiscountFlag: fixed([0, '测试方式1'], [1, '测试方式2']),
} satisfies Record<string, NamedList>

/**
 * `satisfies` checks the entries but keeps their literal keys. With a type annotation on the
 * object, this would be plain `string`.
 */
export type PickerListName = keyof typeof namedLists
