/*
 * Describes the list of sold discount cards, two forms for selling one and the page of a sold
 * card. The forms differ in whether the card type is picked in the form or known beforehand;
 * fields, defaults and callbacks are shared. The expiry date runs through all of them: the chosen
 * length sets it, derive fills it in where it is still missing, and alsoSent turns it into a
 * timestamp for the server.
 */
import { dayOf, get_currentDate } from '../../lib/dates'
import { cardState, lastDayOfCard, ownExpiry } from '../../records/card-sale'
import { hidden, withDefaults } from '../common'
import { daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { aside, field, line, lines, small } from '../row-text'
import { cardName, total } from '../rows/sales'
import type { Area, Step } from '../types'
import { buyer, paidAmount, seller, soldAt } from './sale-fields'

/** The fields of a sold card below its buyer and type. */
const cardSale: FormItem[] = [
  { label: '优惠卡明细', field_value: 'PreferDetail', showtype: 'textedit', isCurrentPageEdit: true },
  {
    label: '有效期',
    field_value: 'IsHaveExpire',
    field_text: 'IsHaveExpire_Name',
    showtype: 'datapicker',
    dic_name: 'PreferLength',
    together: ['ExpiredDate'],
    // Gets the newly picked length and the record that still holds the old one. Picking the same
    // length again returns no change, so the present date survives; another length recalculates it
    // from today and the date so far, passed as '' if there is none.
    follows: ([length], { IsHaveExpire, ExpiredDate }) =>
      (length?.value === IsHaveExpire ? {} : { ExpiredDate: lastDayOfCard(Number(length?.value), get_currentDate(), String(ExpiredDate ?? '')) }),
  },
  // Shown in the row above.
  { label: '有效期', field_value: 'ExpiredDate', showtype: 'hidden' },
  { ...paidAmount('PayMoney'), nulltext: '请输入付款金额' },
  { label: '支付方式', field_value: 'PayType', field_text: 'PayTypeName', showtype: 'datapicker', dic_name: 'PayTypeSales' },
  { ...seller('SaleStuffID'), haveNulldata: 'asZero' },
  { ...soldAt('登记时间'), errorMsg: '请选择正确的登记时间！' },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
]

/** Only shown for returned cards. */
const ofReturn = { showtype: 'justshow', showlink: 'Flag' } as const

/**
 * Turns '2026-05-01' into '2026-05-01 00:00:00'. Both callers test for an empty date first, so
 * that no time is sent without a day.
 */
const midnight = (day: unknown) => `${dayOf(day)} 00:00:00`

/**
 * A seller of 0 with the text 无 is an explicit choice of nobody. The list treats that 0 as no
 * seller and leaves the name out.
 */
const newCard = withDefaults(cardSale, { PayType: 'firstData', SaleStuffID: [0, '无'], Createtime: 'currentTimes' })
/**
 * Spread into both selling forms, so that a card gets the same expiry rules whichever way its type
 * was selected.
 */
const ofNewCard = {
  // Fills in today only if the card has an expiry of its own and no date yet. Once a date is there
  // it returns nothing, so it can run again without overwriting what was typed.
  derive: ({ IsHaveExpire, ExpiredDate }) => (IsHaveExpire === ownExpiry && !ExpiredDate ? { ExpiredDate: get_currentDate() } : {}),
  // An empty expiry date is left out altogether instead of being sent as an empty text.
  alsoSent: (_params, { DepartmentID, ExpiredDate }) => ({ DepartmentID, ...(ExpiredDate ? { ExpiredDate: midnight(ExpiredDate) } : {}) }),
} satisfies Step

/** Sold discount cards. */
export const PreferType = {
  page_list: {
    title: '优惠卡销售',
    defaultMsg: '今日无优惠卡销售',
    listApiname: 'PreferList',
    is_OrgID: true,
    defliters: [{ field_key: 'Createtime', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [
      daysFilter('销售时间', 'Createtime'),
    ],
    /** Includes cards that were returned within the period. */
    filtered: (fliters) => ({ ...fliters, ReturnTime: fliters.Createtime }),
    draw: (row, { show }) => {
      // A returned card shows its refund in place of its uses, and a missing amount counts as 0.
      const isReturned = row.Flag === 1
      // With 80 paid and 3 of 10 uses left, this reads 80元 (3/10次).
      const uses = `${row.PayMoney ?? 0}元 (${row.LeftValue ?? 0}/${row.PreferValue ?? 0}次)`
      return lines(
        line(
          [(isReturned ? '【退】' : '') + show.ellipsis_small(cardName(row)), small(`（${field(row, 'CustomerName')}）`, 'grey')],
          small(isReturned ? `退：${row.ReturnMoney ?? 0}元` : uses, 'grey'),
        ),
        line(dayOf(row.Createtime), aside(row.SaleStuffID ? `销售：${field(row, 'SaleStuffID_Name')}` : '')),
      )
    },
    // Empty parts are dropped before joining, so a single total appears without a stray comma.
    footer: (reply) =>
      [total('实收合计:', reply.TotalPreferMoney), total('退卡合计:', reply.allReturnMoney)].filter(Boolean).join(', '),
    addstep: { steptemplate: 'app/otherlogics/PreferTypeSale_New' },
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },

  PreferTypeSale_New: {
    title: '新增优惠卡',
    info_edit: true,
    updateApiname: 'PreferNew',
    form_item: [
      buyer,
      { label: '优惠卡列表', field_value: 'PreferTypeID', showtype: 'selectListShow', checktype: ['require'], errorMsg: '您还没有选择优惠卡' },
      ...newCard,
    ],
    ...ofNewCard,
  },

  /** The sale of a card whose type is already selected. */
  PreferType_Info: {
    title: '购买优惠卡',
    info_edit: true,
    updateApiname: 'PreferNew',
    form_item: [buyer, ...newCard],
    ...ofNewCard,
  },

  /** A sold card. The sale can be changed while the card is unused. */
  PreferTypeInfo: {
    title: '优惠卡销售详情',
    info_edit: true,
    getinfoApiname: 'PreferInfo',
    updateApiname: 'PreferUpdate',
    tellsReply: true,
    mayChange: (record) => cardState(record) === 'unused',
    form_item: [
      { label: '会员', field_value: 'CustomerID', field_text: 'CustomerName', showtype: 'justshow', isSubmit: true },
      { label: '收费大类', field_value: 'DepartmentID', field_text: 'DepartmentID_Name', showtype: 'justshow', isSubmit: true },
      { label: '优惠卡列表', field_value: 'PreferTypeID', field_text: 'PreferTypeID_Name', showtype: 'justshow', isSubmit: true },
      ...cardSale,
      ...hidden('Flag'),
      { label: '退卡人', field_value: 'Returner', field_text: 'Returner_Name', marginTop: true, ...ofReturn },
      { label: '退卡金额', field_value: 'ReturnMoney', ...ofReturn },
      { label: '退卡时间', field_value: 'ReturnTime', ...ofReturn },
      { label: '退卡原因', field_value: 'ReturnNote', ...ofReturn },
    ],
    // Unlike for a new card, a missing date is sent as '', so the update states that the card has
    // no expiry.
    alsoSent: (_params, { ExpiredDate }) => ({ ExpiredDate: ExpiredDate ? midnight(ExpiredDate) : '' }),
  },
} satisfies Area
