/*
 * Checks the picker lists and the stored code lists without a server. Picker lists get a stub page
 * that answers from a table and records what it was asked, so a case compares both the items and
 * the exact requests in their order. The code lists go through the real request code with the
 * global `fetch` replaced. User and organisation are read from a stubbed storage, which is
 * refilled before each test.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { complain } from '../platform/dialogs'
import { Handled } from '../platform/handled'
import type { OperationName, Params } from '../records/catalogue'
import { DicUpdate, get_datapickerForapi } from './dictionary'
import type { PickerListName } from './dictionary-lists'
import { stubStorage } from './testing'

// Vitest moves `vi.mock` calls above the imports, so the modules under test already receive these
// replacements.
vi.mock('../platform/app', () => ({ restart: vi.fn() }))
// The `complain` imported above is this same mock, which lets the last test inspect its calls.
vi.mock('../platform/dialogs', () => ({ complain: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const kept = stubStorage()

type Rows = Record<string, unknown>[]

/** A page whose server answers each operation with these rows, or with this record. */
function pageWith(answers: Partial<Record<OperationName, Rows | Record<string, unknown>>>) {
  // Refused operations are recorded too, because the push comes before the lookup.
  const sent: [OperationName, Params][] = []
  const request = async (operation: OperationName, data: Params) => {
    sent.push([operation, data])
    const answer = answers[operation]
    // An operation missing from the table is refused. An empty array is truthy, so it still counts
    // as an answer with no rows.
    if (!answer) throw new Handled(operation)
    // An array becomes a list reply; a record, such as that of `AppSetupInfo`, is returned as it
    // is.
    return { data: Array.isArray(answer) ? { items: answer } : answer }
  }
  return { sent, request }
}

beforeEach(() => {
  kept.clear()
  // User 2 is signed in, which is why 王 with ID 2 moves ahead of 李 in the technicians' list.
  kept.set('MEMBER', JSON.stringify({ UserID: 2, UserName: '王医生', CurrentOrgID: 3 }))
  // Stored as text, but expected as the number 3 in the `OrgID` parameter.
  kept.set('CURRENT_OrgID', '3')
  kept.set('RemoteHost', '{"appUrl":"http://clinic"}')
})

/**
 * In the case of `GetDepartment_ServiceType`, the second department has no service types and must
 * disappear.
 */
const departments = [{ ID: 1, DepartmentName: '口腔内科' }, { ID: 2, DepartmentName: '正畸科' }]
/**
 * Rows 1 and 2 are groups, 3 and 4 are rights below them. Row 5 has no name, so it must not appear
 * in either result.
 */
const rights = [
  { ID: 1, PareantID: 0, OperationName: '前台' },
  { ID: 2, PareantID: 0, OperationName: '档案' },
  { ID: 3, PareantID: 1, OperationName: '挂号中心', OperationCode: 'RegisterRecordCenter' },
  { ID: 4, PareantID: 2, OperationName: '技师', OperationCode: 'Doctor' },
  { ID: 5, PareantID: 1, OperationName: '', OperationCode: 'Unused' },
]
const front = { value: 3, text: '挂号中心', OperationCode: 'RegisterRecordCenter' }
const doctor = { value: 4, text: '技师', OperationCode: 'Doctor' }

describe('loadApidic', () => {
  // The columns are the list's name, the server's answers, the expected requests and the expected
  // items. `GetAuthLAll` stands twice, with `Register` on and off: off, group 1 stays but loses
  // its one named right.
  test.each<[PickerListName, Parameters<typeof pageWith>[0], [OperationName, Params][], unknown]>([
    ['GetUserList', { UserList: [{ ID: 2, UserName: '王' }, { ID: 1, UserName: '李' }] },
      [['UserList', { Status: 1, sidx: 'Createtime', sord: 'desc', OrgID: 3 }]],
      [{ value: 2, text: '王' }, { value: 1, text: '李' }]],
    ['GetUserList2', { UserList: [] }, [['UserList', { Status: 1, sidx: 'Createtime', sord: 'desc' }]], []],
    ['GetUserOperation_Nurse', { UserOperationList: [{ ID: 4, name: '赵' }] },
      [['UserOperationList', { AppFlag: 1, OperationCode: 'Nurse' }]], [{ value: 4, text: '赵' }]],
    ['Get_AllPrepayType', { PrepayTypeList: [] }, [['PrepayTypeList', {}]], [{ value: 0, text: '自定义' }]],
    ['GetDepartment_ServiceType', { DepartmentList: departments, ServiceTypeList: [{ ID: 8, ServiceTypeName: '补牙', DepartmentID: '1' }] },
      [['DepartmentList', { page: -1, rows: -1, BuiltIn: 0 }], ['ServiceTypeList', { page: -1, rows: -1 }]],
      [{ value: 1, text: '口腔内科', children: [{ value: 8, text: '补牙' }] }]],
    ['GetServiceTypeList', { ServiceTypeList: [{ ID: 8, ServiceTypeName: '补牙', DepartmentID: 1, DepartmentName: '口腔内科' }] },
      [['ServiceTypeList', { sidx: 'OrderNumber,Createtime', sord: '' }]],
      [{ value: 1, text: '口腔内科', children: [{ value: 8, text: '补牙' }] }]],
    ['ServiceList', {
      ServiceList: [
        { ID: 81, ServiceName: '树脂', ServiceTypeID: 8, ServiceTypeName: '补牙', DepartmentID: 1, DepartmentName: '口腔内科' },
        { ID: 82, ServiceName: '玻璃离子', ServiceTypeID: 8, ServiceTypeName: '补牙', DepartmentID: 1, DepartmentName: '口腔内科' },
        { ID: 91, ServiceName: '挂号', ServiceTypeID: 9, ServiceTypeName: '挂号', DepartmentID: 9, DepartmentName: '系统内置' },
      ],
      DepartmentList: departments,
    }, [['ServiceList', {}], ['DepartmentList', { BuiltIn: 0, sidx: 'BuiltIn desc,Createtime', sord: '' }]],
    [{ value: 1, text: '口腔内科', children: [{ value: 8, text: '补牙', children: [{ value: 81, text: '树脂' }, { value: 82, text: '玻璃离子' }] }] }]],
    ['GetMessageTapleList', { MessageTapleList: [{ ID: 1, ParentID: 0, Content: '预约' }, { ID: 2, ParentID: 1, Content: '提醒' }, { ID: 3, ParentID: 0, Content: '' }] },
      [['MessageTapleList', { ContentType: 1 }]],
      [{ value: 1, text: '预约', children: [{ value: 1, text: '预约' }, { value: 2, text: '提醒' }] }]],
    ['GetAuthLAll', { GetAuthLAll: rights, AppSetupInfo: { Register: 1 } }, [['GetAuthLAll', {}], ['AppSetupInfo', {}]],
      [{ value: 1, text: '前台', children: [front] }, { value: 2, text: '档案', children: [doctor] }]],
    ['GetAuthLAll', { GetAuthLAll: rights, AppSetupInfo: { Register: '' } }, [['GetAuthLAll', {}], ['AppSetupInfo', {}]],
      [{ value: 1, text: '前台', children: [] }, { value: 2, text: '档案', children: [doctor] }]],
    ['GetDoctorDepartmentList', {
      UserOperationList: [{ ID: 1, name: '李' }, { ID: 2, name: '王' }, { ID: 3, name: '' }],
      UserDepartmentList: [{ UserID: 1, DepartmentID: 2, DepartmentName: '正畸科' }, { UserID: 2, DepartmentID: 7, DepartmentName: '' }],
      DepartmentList: departments,
    }, [['UserOperationList', { AppFlag: 1, OperationCode: 'Doctor' }], ['UserDepartmentList', { sidx: 'Createtime', sord: 'desc' }], ['DepartmentList', { BuiltIn: 0 }]],
    [
      { value: 2, text: '王', children: [{ value: 1, text: '口腔内科' }, { value: 2, text: '正畸科' }] },
      { value: 1, text: '李', children: [{ value: 2, text: '正畸科' }] },
    ]],
    ['isYesOrNo', {}, [], [{ value: 1, text: '是' }, { value: 0, text: '否' }]],
  ])('builds %s', async (name, answers, asked, items) => {
    const page = pageWith(answers)
    // `toEqual` ignores properties that are undefined, so an item with `children: undefined` would
    // match one without `children`.
    expect(await DicUpdate.loadApidic(name, page.request)).toEqual(items)
    // For a fixed list such as `isYesOrNo` this proves that nothing was requested.
    expect(page.sent).toEqual(asked)
  })

  it('rejects when the server refuses', async () => {
    // With an empty table the first request throws, and `loadApidic` passes the rejection on to
    // its caller.
    await expect(DicUpdate.loadApidic('GetUserList', pageWith({}).request)).rejects.toThrow()
  })
})

describe('get_datapickerForapi', () => {
  // `as const` keeps `apiName` a literal; as a plain string it would not be accepted as an
  // operation name.
  const options = { apiName: 'StockList' as const, levelfield: [{ valuefield: 'ID', namefield: 'Name' }], params: { dic_param: { Type: 1 } } }

  it('returns the item with its list', async () => {
    const page = pageWith({ StockList: [{ ID: 1, Name: '手套' }] })
    expect(await get_datapickerForapi(options, page.request)).toEqual({ params: options.params, pickerdata: [{ value: 1, text: '手套' }] })
    // An empty `fliter` is still a given one: `??` takes it instead of `dic_param`, so the second
    // request goes out without `Type`.
    await get_datapickerForapi({ ...options, fliter: {} }, page.request)
    expect(page.sent.map(([, data]) => data)).toEqual([{ Type: 1 }, {}])
  })
})

describe('loadDictionary', () => {
  // A new `Response` is made for each call, since a body can be read only once.
  const answer = (reply: object) => vi.stubGlobal('fetch', async () => Response.json(reply))
  const items = [{ type: 'sex', info: [{ id: 1, name: '男' }] }]

  it('stores the lists, and their version if the reply contains it', async () => {
    // An older version, to show that a reply without `dictionaryVersion` doesn't replace it.
    kept.set('LocalDicVer', '4')
    answer({ code: '001', data: { items } })
    await DicUpdate.loadDictionary()
    expect([kept.get('GetDictionary'), kept.get('LocalDicVer')]).toEqual([JSON.stringify(items), '4'])
    // Another code with the same lists: both replies are stored, because the presence of `items`
    // decides. The version arrives as the number 5 and is kept as text.
    answer({ code: '0', data: { items }, dictionaryVersion: 5 })
    await DicUpdate.init()
    expect(kept.get('LocalDicVer')).toBe('5')
  })

  it('rejects and keeps the old lists when the server refuses', async () => {
    kept.set('GetDictionary', 'old')
    // Without `items`, the load reports the server's message and throws before it reaches the
    // first write, so the stored lists stay untouched.
    answer({ code: '002', msg: '无权限' })
    await expect(DicUpdate.loadDictionary()).rejects.toThrow()
    expect(complain).toHaveBeenCalledWith('无权限')
    expect(kept.get('GetDictionary')).toBe('old')
  })
})
