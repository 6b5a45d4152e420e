import { dayOf } from '../lib/dates'
import { isOn, looseEq } from '../lib/values'
import { faultOf } from '../lib/verify'
import { type CodeList, type Refers, type Stamps, YesOrNo } from './fields'
import { mayBeUndone, type Undoing } from './organisation'
import { hasRight, type Viewer } from './rights'
import { table } from './table'

export const OutmadeType: CodeList = { 0: '固定义齿', 1: '活动义齿', 2: '种植义齿', 3: '正畸矫治器', 9: '其他' }
/** 6: the work was returned to the lab unused, which closes the order. */
export const OutmadeState: CodeList = { 0: '未送活', 1: '已送活', 2: '已回活', 3: '试戴', 4: '返工', 5: '已戴走', 6: '已退活' }
export const labState = { open: 0, fitted: 5, returned: 6 } as const
/** The date field for searching orders. */
export const OutmadeChoice: CodeList = { 0: '登记时间', 1: '送活时间', 2: '回活时间', 3: '戴牙时间' }

/** An order for dentures or other lab work. */
export const labOrder = {
  PatientID: 0,
  DoctorID: 0,
  OutmadeType: 0,
  PlanWearToothDate: '',
  FinishedFactoryID: 0,
  /** The lab's number for the order. */
  OutmadeName: '',
  Note: '',
  OutmadeState: 0,
  StateUser: 0,
  StateTime: '',
  sendTime: '',
  backTime: '',
  trueSwearTime: '',
  OutmadeStateNote: '',
  IsPayToManufactor: 0,
  OutmadeMoney: 0,
  PayPerson: 0,
  PayTime: '',
  PayNote: '',
  Updatetime: '',
  UpdateUser: 0,
}

const labOrderItem = {
  OutMadeID: 0,
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
  ChildFlag: 0,
  ToothMadeDetail: '',
  OutMadeMaterial: '',
  ToothColor: '',
  /** The number of teeth: those marked in the chart, unless the user has entered another number. */
  ToothNum: 0,
  Note: '',
}

export const refers = { IsPayToManufactor: YesOrNo, StateUser: 'users', PayPerson: 'users' } satisfies Refers

export const tables = {
  labOrders: table('Outmade', labOrder, {
    takes: { List: ['OutmadeChoice'] },
    /** Fields from the lab and the items. `LeftMoney` is the unpaid amount. */
    adds: { FinishedFactoryMobile: '', ToothNum: 0, ToothMadeDetail: '', LeftMoney: 0 },
  }),
  labOrderItems: table('OutmadeDetail', labOrderItem, { whole: true }),
}

type Order = typeof labOrder & Stamps

/** The date field of each state. The initial state has none. */
const stateTimes = {
  1: { field: 'sendTime', label: '送活日期' },
  2: { field: 'backTime', label: '回活日期' },
  5: { field: 'trueSwearTime', label: '实际戴牙日期' },
} as const
export const stateTime = (OutmadeState: number): { field: 'sendTime' | 'backTime' | 'trueSwearTime' | 'StateTime'; label: string } =>
  stateTimes[OutmadeState as keyof typeof stateTimes] ?? { field: 'StateTime', label: '记录时间' }

/** Whether the lab still works on an order. */
export const isInWork = (OutmadeState: number): boolean => OutmadeState !== labState.fitted && OutmadeState !== labState.returned

/** Whether an order that was completed or paid at `since` can still be changed. */
const isOpenYet = (since: string, undoing: Undoing) => !since || mayBeUndone(since, undoing)

/** The actions that are available for an order. */
export function labOrderOffers(order: Order, { user: { UserID }, rights }: Pick<Viewer, 'user' | 'rights'>, undoing: Undoing) {
  const state = order.OutmadeState
  return {
    /** Changes to the order and its items. */
    change: isInWork(state),
    /** Only for orders without any progress. */
    remove: state === labState.open && [order.DoctorID, order.CreateUser].some((one) => one === UserID),
    setState: state !== labState.fitted || isOpenYet(order.Updatetime, undoing),
    pay: hasRight(rights, 'OutmadeFee') && (!isOn(order.IsPayToManufactor) || isOpenYet(order.PayTime, undoing)),
  }
}
type LabOrderOffers = ReturnType<typeof labOrderOffers>

/** The next action for an order: its first item, its next state or the lab's bill. */
export function nextAction(order: Order, offers: LabOrderOffers, hasItems: boolean): 'item' | 'state' | 'payment' | undefined {
  if (offers.change) return hasItems ? 'state' : 'item'
  const isDue = order.OutmadeState === labState.fitted && !isOn(order.IsPayToManufactor)
  return isDue && offers.pay ? 'payment' : undefined
}

type Entered = Readonly<Record<string, unknown>>
interface User { UserID: number; UserName: string }

/**
 * Sets the user as responsible if one of the fields in `what` changes. Otherwise the responsible user stays the same.
 */
function responsible(name: 'StateUser' | 'PayPerson', what: readonly string[], stored: Entered, entered: Entered, { UserID, UserName }: User): Entered {
  const text = `${name}_Name`
  const isAsStored = what.every((field) => looseEq(stored[field] ?? '', entered[field] ?? ''))
  return isAsStored && isOn(stored[name]) ? { [name]: stored[name], [text]: stored[text] } : { [name]: UserID, [text]: UserName }
}
/** Sets the user responsible for a new state. All states share `StateTime`, so a new state starts without a time. */
export const stateSetter = (stored: Entered, entered: Entered, user: User): Entered => ({
  ...responsible('StateUser', ['OutmadeState'], stored, entered, user),
  ...(stored.StateTime === entered.StateTime && stored.StateTime && stored.OutmadeState !== entered.OutmadeState ? { StateTime: '' } : {}),
})
/** Sets the user who paid. The form has the day of the payment; the server may add a time. */
export const paymentSetter = (stored: Entered, entered: Entered, user: User) =>
  responsible('PayPerson', ['IsPayToManufactor', 'OutmadeMoney', 'PayTime'], { ...stored, PayTime: dayOf(stored.PayTime) }, entered, user)

/** A paid order needs an amount. */
export function paymentFault({ OutmadeMoney, IsPayToManufactor }: Entered): string | undefined {
  const isPaid = IsPayToManufactor === 1
  return faultOf(
    OutmadeMoney,
    [...isPaid ? ['require', 'noZero'] as const : [], 'price', 'numberRange:0-9999999'],
    `结算金额: 请输入0~9999999的小数或整数${isPaid ? '（不含0）' : ''}，小数点后最多2位！`,
  )
}

export interface Unit { DoctorID: number; DoctorName: string; ToothMadeDetail: string; ToothNum?: number }

/** The number of teeth per technician, with the kinds of work, in order of appearance. */
export function unitsByTechnician<Row extends Unit>(rows: readonly Row[]) {
  const groups = new Map<number, { DoctorID: number; DoctorName: string; total: number; data: Row[] }>()
  for (const row of rows) {
    const { DoctorID, DoctorName, ToothNum = 0 } = row
    if (!(ToothNum > 0)) continue
    const group = groups.get(DoctorID) ?? { DoctorID, DoctorName, total: 0, data: [] }
    groups.set(DoctorID, group)
    group.total += ToothNum
    group.data.push(row)
  }
  return [...groups.values()]
}
