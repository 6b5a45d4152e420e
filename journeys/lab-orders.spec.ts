/*
 * Drives the lab order screens on a phone page and checks two sides: what the page shows, and what
 * reaches the clinic data in `demo`. Each test seeds or picks rows in `demo.clinic`, works through
 * the pages with the support helpers, then compares requests and rows. Rows taken from
 * `demo.clinic` are live objects, so a test plays a colleague by changing one while the page is
 * open, and reads the result from the same object. Network trouble comes from `demo.faults`, set
 * just before the request it should hit and cleared before the next normal step.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { Demo } from '../demo'
import { enterOn, openPage } from './support/opener'
import { addPicture } from './support/pictures'
import { expectSaved } from './support/saves'
import { choose, chooseDay, expectRows, field, press, row, title, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

/** Selects today at the initial hour of the picker. */
async function now(phone: Page, label: string) {
  // The day is picked by its label, such as 3月4日 without leading zeros, so the format has to match
  // the picker's text. `last()` takes the final 确定 in document order, not one that comes earlier
  // in the document.
  await field(phone, label).tap()
  await chooseDay(phone, dayjs().format('M月D日'))
  await button(phone, '确定').last().tap()
}

/**
 * Submits the state form but doesn't wait for the outcome, because that differs: a saved order
 * leads back to its details, while a return first raises a question. `when` is the label of the
 * date field that goes with the chosen state. Callers assert what follows.
 */
async function setState(phone: Page, state: string, when?: string) {
  await press(phone, '加工状态')
  await field(phone, '加工状态').tap()
  await choose(phone, state)
  if (when) await now(phone, when)
  await press(phone, '提交')
}

const openOrder = (phone: Page, ID: number) => openPage(phone, { url: 'app/defaultlogics/Outmade_Info', extras: { fliter: { ID } } })
/**
 * The order has to refer to an existing patient, otherwise reading the name throws.
 */
const nameOf = ({ clinic }: Demo, { PatientID }: { PatientID: number }) => clinic.patients.find(PatientID)!.PatientName
/**
 * Gives the newest order as long as rows are appended, so call it after the save has been
 * confirmed.
 */
const last = ({ clinic }: Demo) => clinic.labOrders.rows.at(-1)!

test('a lab order goes from its first item to the settled bill', async ({ phone, demo }) => {
  // The patient isn't entered anywhere on the form. The 4 in the saved order comes from this
  // filter.
  await enterOn(phone, demo, 'app/commless/comm_List', { screen: 'defaultlogics.Outmade.page_list', fliter: { PatientID: 4 } })
  await press(phone, '添加')
  await field(phone, '加工类型').tap()
  await choose(phone, '种植义齿')
  await field(phone, '加工单位').first().tap()
  await choose(phone, '佳美义齿')
  // The test doesn't type this number; it appears once the lab has been chosen.
  await expect(field(phone, '加工单位联系电话')).toContainText('13900001002')
  await field(phone, '加工单编号').getByRole('textbox').fill('JG-2001')
  await write(phone, field(phone, '备注'), '颜色参照邻牙')
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('义齿加工详情')
  await expectSaved(demo, 'OutmadeNew', {
    labOrders: { PatientID: 4, DoctorID: 1, OutmadeType: 2, FinishedFactoryID: 2, OutmadeName: 'JG-2001', Note: '颜色参照邻牙' },
  })
  const { ID } = last(demo)

  await press(phone, '添加加工明细')
  // Submitted empty on purpose, to see that an item without a name is refused.
  await press(phone, '提交')
  await expect(phone.getByText('加工项目: 不可为空!')).toBeVisible()
  await write(phone, field(phone, '加工项目'), '种植基台冠')
  await write(phone, field(phone, '材料'), '氧化锆')
  await write(phone, field(phone, '色号'), 'A3')
  const upperRight = top(phone).getByRole('group', { name: '右上' })
  // Two taps in the upper right give the chart text 65 and a count of 2. Overwriting the count
  // with 3 then shows that a manual count is saved beside a chart of two teeth.
  for (const tooth of ['6', '5']) await upperRight.getByRole('button', { name: tooth, exact: true }).tap()
  const count = field(phone, '加工数量').getByRole('textbox')
  await expect(count).toHaveValue('2')
  await count.fill('3')
  await press(phone, '提交')
  const item = { OutMadeID: ID, ToothMadeDetail: '种植基台冠', OutMadeMaterial: '氧化锆', ToothColor: 'A3', TopRight: '65', ToothNum: 3 }
  await expectSaved(demo, 'OutmadeDetailNew', { labOrderItems: item })

  // Manual entries stay until the chart changes.
  await press(phone, '编辑明细')
  await expect(count).toHaveValue('3')
  await write(phone, field(phone, '备注'), '留钥匙孔')
  await press(phone, '提交')
  await expectSaved(demo, 'OutmadeDetailUpdate', { labOrderItems: { ID: demo.clinic.labOrderItems.rows.at(-1)!.ID, Note: '留钥匙孔' } })
  await expect(top(phone).getByText('数量：3')).toBeVisible()

  // These are the steps of `setState` by hand, because the form has to be submitted once without a
  // date to see the refusal. The date is then filled in on the same form.
  await press(phone, '加工状态')
  await field(phone, '加工状态').tap()
  await choose(phone, '已送活')
  await press(phone, '提交')
  await expect(phone.getByText('请输入正确送活日期')).toBeVisible()
  await now(phone, '送活日期')
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('义齿加工详情')
  // The picker adds a time to the day, so just the date part is compared.
  await expectSaved(demo, 'OutmadeUpdate', { labOrders: { ID, OutmadeState: 1, StateUser: 1, sendTime: expect.stringContaining(dayjs().format('YYYY-MM-DD')) } })
  await setState(phone, '已戴走', '实际戴牙日期')
  await expect(title(phone)).toHaveText('义齿加工详情')
  await expect(top(phone).getByText('实际戴牙日期')).toBeVisible()
  // Once the work has been fitted, its items can no longer be edited.
  await expect(top(phone).getByRole('button', { name: '编辑明细' })).toHaveCount(0)

  await press(phone, '结算')
  await field(phone, '是否已结算').tap()
  await choose(phone, '是')
  // Settling without an amount is refused. 1680.5 then passes, being in range and having at most
  // two decimals.
  await press(phone, '提交')
  await expect(phone.getByText('结算金额: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！')).toBeVisible()
  await field(phone, '结算金额').getByRole('textbox').fill('1680.5')
  await write(phone, field(phone, '备注'), '月结')
  await press(phone, '提交')
  await expect(top(phone).getByText('已结算', { exact: true })).toBeVisible()
  // The test enters neither payer nor payment date, so both have to be filled in on the way to the
  // saved row.
  await expectSaved(demo, 'OutmadeUpdate', { labOrders: { ID, IsPayToManufactor: 1, OutmadeMoney: 1680.5, PayPerson: 1, PayTime: dayjs().format('YYYY-MM-DD'), PayNote: '月结' } })

  await press(phone, '上传')
  await addPicture(phone, 'crown.png')
  await press(phone, '确定')
  await expect(top(phone).locator('.file-row')).toBeVisible()
  // The picture has to carry both the patient and the order. Its name and folder aren't known
  // beforehand, so just their type is checked.
  await expectSaved(demo, 'ServiceRecordImageNew', {
    archiveFiles: { PatientID: 4, OutmadeID: ID, ImageClass: 1, FileName: expect.any(String), FileDirectory: expect.any(String) },
  })
})

test('a lab order is returned only after a question, and found by its state', async ({ phone, demo }) => {
  const { labOrders } = demo.clinic
  // Relies on seeded orders in states 1 and 5. `sent` is the live row, which is changed further
  // down and read again after the save.
  const [sent, fitted] = [labOrders.rows.find(({ OutmadeState }) => OutmadeState === 1)!, labOrders.rows.find(({ OutmadeState }) => OutmadeState === 5)!]
  // Without the right to change the time, the clinic's time is saved.
  await enterOn(phone, demo, 'app/defaultlogics/Outmade_List', {}, 'doctor2')
  await expectRows(phone, { shown: [nameOf(demo, sent)], hidden: [nameOf(demo, fitted)] })
  await row(phone, nameOf(demo, sent)).tap()
  await setState(phone, '已退活')
  const question = phone.getByText('向技工厂退活意味本次义齿加工作废，是否确定退活？')
  await expect(question).toBeVisible()
  // Cancelling the question must leave the form as it was and send nothing. The next submit
  // therefore asks again without the state being chosen anew.
  await button(phone, '取消').last().tap()
  expect(demo.sent('OutmadeUpdate')).toHaveLength(0)
  await press(phone, '提交')
  // A colleague receives the work while the question is open.
  Object.assign(sent, { OutmadeState: 2, backTime: `${dayjs().format('YYYY-MM-DD')} 09:00:00` })
  await button(phone, '确认').last().tap()
  await expect(phone.getByText('“加工状态”刚被他人修改')).toBeVisible()
  // The order was in state 1 when the form was opened and is in state 2 by now, so the save meets
  // a value the user hasn't seen. Keeping the user's own choice ends in state 6.
  await button(phone, '用我的').tap()
  await expect(title(phone)).toHaveText('义齿加工详情')
  await expect(top(phone).locator('.badge')).toHaveText('已退活')
  // `StateTime` is compared with the row's own value, so it's the next line that demands a time
  // was filled in.
  await expectSaved(demo, 'OutmadeUpdate', { labOrders: { ID: sent.ID, OutmadeState: 6, StateTime: sent.StateTime } })
  expect(sent.StateTime).not.toBe('')
  // The pattern matches button names ending in 明细, and the filter leaves out those containing
  // 加工明细. So 编辑明细, 添加明细 and 删除明细 have to be gone, while 添加加工明细 would be ignored.
  await expect(top(phone).getByRole('button', { name: /明细$/ }).filter({ hasNotText: '加工明细' })).toHaveCount(0)

  await button(phone, '返回').last().tap()
  await press(phone, '查询')
  await field(phone, '义齿状态').tap()
  await choose(phone, '已送活')
  await press(phone, '确定')
  // Relies on no other listed order being in state 1, since the one found at the start has just
  // left it.
  await expect(top(phone).getByText('未搜到记录')).toBeVisible()
  await press(phone, '清除筛选')
  await expect(row(phone, nameOf(demo, sent))).toContainText('已退活')
  await press(phone, '查看统计结果')
  await expect(phone.locator('.technician-units')).toContainText('李明轩2')
})

test('the user decides which version of a tooth chart counts if a colleague has changed it too', async ({ phone, demo }) => {
  const { labOrders, labOrderItems } = demo.clinic
  const { ID: OutMadeID } = labOrders.rows.find(({ OutmadeState }) => OutmadeState === 1)!
  const item = labOrderItems.add({ OutMadeID, ToothMadeDetail: '间隙保持器', ChildFlag: 1, TopRight: 'Ⅴ Ⅳ', ToothNum: 2 })
  await enterOn(phone, demo, 'app/defaultlogics/OutmadeDetail_info', { fliter: { ID: item.ID } })
  await top(phone).getByRole('group', { name: '左上' }).getByRole('button', { name: 'Ⅳ', exact: true }).tap()
  // Happens after the page has loaded the item. The colleague's chart has the two upper right
  // teeth plus two lower left ones, hence 4; the user's has the same two plus one upper left,
  // hence 3.
  Object.assign(item, { BottomLeft: 'Ⅴ Ⅳ', ToothNum: 4 })
  await press(phone, '提交')
  await expect(phone.getByText('右上Ⅴ Ⅳ 左上Ⅳ（数量：3）')).toBeVisible()
  await button(phone, '用我的').tap()
  // The chosen chart replaces the other as a whole. The colleague's lower left teeth are emptied,
  // not merged into a chart of five.
  await expectSaved(demo, 'OutmadeDetailUpdate', { labOrderItems: { ID: item.ID, TopLeft: 'Ⅳ', BottomLeft: '', ToothNum: 3, ChildFlag: 1 } })
})

test('a lab order can be saved without a lab, and deleted while it has no items', async ({ phone, demo }) => {
  const { ID } = demo.clinic.labOrders.add({ PatientID: 4, DoctorID: 2, CreateUser: 1 })
  await enterAs(phone, demo)
  const { heard } = await openOrder(phone, ID)
  await press(phone, '编辑义齿加工')
  await expect(field(phone, '加工单位').first()).toContainText('无')
  await field(phone, '加工单编号').getByRole('textbox').fill('自制')
  await press(phone, '提交')
  await expectSaved(demo, 'OutmadeUpdate', { labOrders: { ID, OutmadeName: '自制' } })
  await press(phone, '删除')
  await button(phone, '确认').last().tap()
  // Polled because the messages arrive after the tap. Their order counts: the empty result comes
  // first, then the call to refresh.
  await expect.poll(heard).toEqual([['result', null], ['fresh']])
  await expectSaved(demo, 'OutmadeDelete', { labOrders: { ID, deleted: true } })
})

test("items whose replies got lost aren't added twice, nor mistaken for those of another order", async ({ phone, demo }) => {
  const { labOrders, labOrderItems } = demo.clinic
  const [first, second] = [4, 5].map((PatientID) => labOrders.add({ PatientID, DoctorID: 2, CreateUser: 1 }).ID) as [number, number]
  const itemsOf = (order: number) => labOrderItems.rows.filter(({ OutMadeID }) => OutMadeID === order)
  const detail = field(phone, '加工项目')
  await enterAs(phone, demo)
  await openOrder(phone, first)
  await press(phone, '添加加工明细')
  await write(phone, detail, '氧化锆冠')
  // The item is saved but its reply is dropped, and the list that could prove it can't be reached
  // either. The app can't tell the outcome and has to say so.
  demo.faults.loseAnswer('OutmadeDetailNew')
  demo.faults.unreachable('OutmadeDetailList')
  await press(phone, '提交')
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()

  // The phone has ended the app.
  await openOrder(phone, second)
  await press(phone, '添加加工明细')
  await expect(detail).not.toContainText('氧化锆冠')
  // The same text as in the first order. It has to be saved without a question, since the unclear
  // submission belongs to the other order.
  await write(phone, detail, '氧化锆冠')
  await press(phone, '提交')
  await expect.poll(() => itemsOf(second)).toHaveLength(1)

  await openOrder(phone, first)
  await press(phone, '添加明细')
  await expect(detail).toContainText('氧化锆冠')
  await press(phone, '提交')
  // The list can be read again, so the app recognises the earlier item and asks. Declining leaves
  // the one item that was saved when the reply got lost.
  await button(phone, '不提交').tap()
  await expect(top(phone).locator('.lab-item')).toHaveCount(1)
  expect(itemsOf(first)).toHaveLength(1)

  // The deletion is cut off before it reaches the server, and the list is refused from that
  // moment, not earlier, because the page needs it until then. `times: 1` lets the second deletion
  // through.
  await phone.route('**/OutmadeDetailDelete', async (route) => {
    demo.faults.refuse('OutmadeDetailList', '002', '系统繁忙')
    await route.abort('connectionreset')
  }, { times: 1 })
  await press(phone, '删除明细')
  await button(phone, '确认').last().tap()
  await expect(phone.getByText('刚才的操作可能已经成功，请核对后再继续')).toBeVisible()
  demo.faults.clear()
  // This time the deletion is carried out and just its reply is lost. With the list readable, the
  // app can see that the item is gone and report success.
  demo.faults.loseAnswer('OutmadeDetailDelete')
  await press(phone, '删除明细')
  await button(phone, '确认').last().tap()
  await expect(phone.getByText('删除成功')).toBeVisible()
  await expect(top(phone).locator('.lab-item')).toHaveCount(0)
})
