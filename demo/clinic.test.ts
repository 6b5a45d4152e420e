/*
 * Tests the clinic's operations against its tables, without HTTP. Each test gets a fresh clinic,
 * signs in with `signInTo` and sends requests by operation name. `send` is used where the reply's
 * code matters, above all for refusals, and `ask` where the data do. Some tests also read or fill
 * the tables directly, to check what was really stored or to prepare records.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Clinic } from './clinic'
import { signInTo, testClinic } from './testing'

let clinic: Clinic
beforeEach(() => {
  clinic = testClinic()
})

test('a saved product appears in its list, and its type can be deleted only after it', () => {
  const { ask, send } = signInTo(clinic)
  const { ID } = ask('ProductTypeNew', { ProductTypeName: '漱口水', CanSales: 1 })
  const product = ask('ProductNew', { ProductTypeID: ID, ProductName: '薄荷漱口水', SalePricePerSaleUnit: '35.5' })
  // Lists of children also receive their parent's ID.
  const { data, records } = ask('ProductList', { ID, ProductTypeID: ID, page: 1, rows: 20, sidx: 'Createtime', sord: 'desc' })
  expect(records).toBe(1)
  // The price was sent as the text '35.5' and comes back as a number. `IsUsing` wasn't sent, so
  // its 1 is a default.
  expect(data.items![0]).toMatchObject({ ID: product.ID, SalePricePerSaleUnit: 35.5, IsUsing: 1, ProductType_Name: '漱口水' })

  ask('ProductUpdate', { ID: product.ID, IsUsing: 0 })
  // The update contained only `IsUsing`; the name must survive it.
  expect(ask('ProductInfo', { ID: product.ID }).data).toMatchObject({ IsUsing: 0, ProductName: '薄荷漱口水' })
  // The type still has a product here. The same request succeeds below, once the product is
  // deleted.
  expect(send('ProductTypeDelete', { ID })).toMatchObject({ code: '002' })
  ask('ProductDelete', { ID: product.ID })
  expect(send('ProductTypeDelete', { ID })).toMatchObject({ code: '001' })
})

test('lists contain the records of the current organisation, or of all with OrgID -1', () => {
  // Added straight to the table, because a request would store it under the organisation of the
  // sign-in.
  clinic.appointments.add({ OrgID: 2, PatientID: 1, PredateStartTime: '2026-03-04 09:00:00' })
  const today = { PatientID: 1, PredateStartTime: '2026-03-04 - 2026-03-04' }
  const { ask } = signInTo(clinic)
  expect(ask('PredatepList', today).records).toBe(1)
  expect(signInTo(clinic, 'admin', 2).ask('PredatepList', today).data.items).toMatchObject([{ PatientName: '张伟' }])
  // One appointment from each organisation: 1 + 1 = 2.
  expect(ask('PredatepList', { ...today, OrgID: -1 }).records).toBe(2)
})

test('a password is never sent, and saving its mask keeps it', () => {
  const { ask } = signInTo(clinic)
  const { data } = ask('UserInfo', { ID: 2 })
  // Both replies are joined into one text, so the password is found wherever it might appear,
  // whatever the field is called.
  expect(JSON.stringify(ask('UserList')) + JSON.stringify(data)).not.toContain('123456')
  // Sends back the `PasswordSalt` that was received, as a form does when nobody has edited it.
  ask('UserUpdate', { ID: 2, UserName: '林小雯', PasswordSalt: data.PasswordSalt })
  expect(signInTo(clinic, 'doctor').ask('UserInfo', { ID: 2 }).data.UserName).toBe('林小雯')
})

test('the server checks rights and organisation itself', () => {
  const { send } = signInTo(clinic, 'reception')
  const refused = { code: '002', msg: '您无权限进行此操作！' }
  expect(send('DepartmentNew', { DepartmentName: '美白' })).toMatchObject(refused)
  expect(send('UserUpdate', { ID: 2, Status: 9 })).toMatchObject(refused)
  expect(send('UserRoleUpdate', { UserID: 5, OrgID: 1, DetailList: '1' })).toMatchObject(refused)
  // Membership is checked before rights, hence the other message.
  expect(signInTo(clinic, 'reception', 2).send('PatientList')).toMatchObject({ code: '002', msg: '您不属于该单位，请重新登录！' })
  // The refusals above depend on what is changed: this update uses the same operation as the
  // refused one for user 2.
  expect(send('UserUpdate', { ID: 5, Workstation: 2 })).toMatchObject({ code: '001' })
  // This user may not choose the time of a payment.
  send('PrepaySaleNew', { CustomerID: 1, PrepayIO: 0, PrepayMoney: 100, Discount: 1, Createtime: '2026-01-01 10:00:00' })
  // The requested time in January is dropped without an error, and the clinic's clock supplies the
  // time instead.
  expect(clinic.prepaySales.rows.at(-1)).toMatchObject({ OriginalPrepayMoney: 100, Createtime: '2026-03-04 10:00:00' })
})

test('a user has the rights of their roles and additional ones of their own', () => {
  const { ask } = signInTo(clinic)
  const nurse = signInTo(clinic, 'nurse')
  // A function, because the rights must be fetched again after each change. The nurse stays signed
  // in throughout, so changes have to work without a new sign-in.
  const right = () => nurse.ask('GetAuth').data[0]?.FeeCenter
  expect(right()).toBe(0)
  ask('UserOperationUpdate', { UserID: 4, OrgID: 1, DetailListAdd: 30 })
  expect(right()).toBe(1)
  ask('UserOperationUpdate', { UserID: 4, OrgID: 1, DetailListDec: 30 })
  // The space after the comma is deliberate: both roles must still be recognised, as the list
  // below shows.
  ask('UserRoleUpdate', { UserID: 4, OrgID: 1, DetailList: '3, 4' })
  expect(right()).toBe(0)
  expect(ask('UserRoleList', { UserID: 4, OrgID: 1 }).rows).toMatchObject([{ name: '辅助人员' }, { name: '前台' }])
})

test('a new guest is checked for duplicates, and saving a masked phone number keeps the real one', () => {
  const { ask, send } = signInTo(clinic, 'reception')
  const guest = { PatientName: '张伟', Mobile: '13811112222', Sex: 1, nationality: '汉族' }
  // Code 108 comes with the guests that match, so that the app can show them. The same data are
  // accepted below with `IsCheckRepeat` 0.
  expect(send('PatientNew', { ...guest, IsCheckRepeat: 1 })).toMatchObject({ code: '108', data: { items: [{ ID: 1 }] } })
  const { ID } = ask('PatientNew', { ...guest, IsCheckRepeat: 0 })
  expect(ask('PatientInfo', { ID }).data).toMatchObject({ DocumentCode: '000041', Mobile: '13811112222' })
  // The other branch counts from 1, but those numbers are taken.
  signInTo(clinic, 'admin', 2).ask('PatientNew', { ...guest, Mobile: '13811113333' })
  expect(clinic.patients.rows.at(-1)).toMatchObject({ OrgID: 2, DocumentCode: '000042' })
  const nurse = signInTo(clinic, 'nurse')
  // The search uses the full number although this user sees only the masked one.
  expect(nurse.ask('PatientList', { KeyWord: '13811112222' }).data.items).toMatchObject([{ ID, Mobile: '138****2222' }])
  nurse.ask('PatientUpdate', { ID, Mobile: '138****2222', Note: '怕疼' })
  // Read from the table, since a reply to the nurse would show the mask in either case. The note
  // proves that the rest of the update was saved.
  expect(clinic.patients.find(ID)).toMatchObject({ Mobile: '13811112222', Note: '怕疼' })
})

test('a goods receipt is voided once, with a reason, and its goods leave the stock', () => {
  const { ask, send } = signInTo(clinic)
  // Reads the stock anew at each call, so it can be compared before and after.
  const held = () => clinic.stocks.rows.find(({ ProductID }) => ProductID === 1)!.Quantity
  const before = held()
  const { ID } = ask('InStorageNew', { ProductID: 1, Num: 5, InPrice: 9, TotalPrice: 45 })
  expect(held()).toBe(before + 5)
  expect(send('InStorageDelete', { ID, ToVoidNote: '' })).toMatchObject({ code: '002' })
  ask('InStorageDelete', { ID, ToVoidNote: '数量有误' })
  expect(send('InStorageDelete', { ID, ToVoidNote: '再来' })).toMatchObject({ code: '002' })
  // The goods were taken out once: before + 5 - 5. Had the refused requests changed the stock as
  // well, it would be lower.
  expect(held()).toBe(before)
})

test('the figures of the home tab are counted from the records', () => {
  const { ask } = signInTo(clinic, 'doctor')
  expect(ask('HomePageStatics').data.items).toMatchObject({ TotalPredateNum: 15, TotalMyPredateNum: 4, TotalBirthdayNum: 1 })
  // One more appointment today for the signed-in doctor must raise both figures by one, from 15 to
  // 16 and from 4 to 5.
  clinic.appointments.add({ PatientID: 9, DoctorID: 2, PredateStartTime: '2026-03-04 18:00:00' })
  expect(ask('HomePageStatics').data.items).toMatchObject({ TotalPredateNum: 16, TotalMyPredateNum: 5 })
})

test('the reply to a missing operation contains its name', () => {
  // A name outside the catalogue and one without a handler are refused in different places, but
  // both with 404 and the name.
  expect(signInTo(clinic).send('RefrashCheckImage')).toMatchObject({ code: '404', msg: expect.stringContaining('RefrashCheckImage') })
})
