import { signInButton, button, chooseClinic, enterAs, signIn } from './support/sign-in'
import { expect, test } from './support/test'

test('answers that make no sense are told, and the next sign-in goes through', async ({ phone, demo }) => {
  await chooseClinic(phone, demo)
  const told = phone.getByText('遇到错误,请稍后再试')
  for (const [operation, data] of [['Login', null], ['UserInfo', {}], ['GetAuth', null], ['GetDictionary', {}]]) {
    await phone.route(`**/clinic/${operation}*`, (route) => route.fulfill({ json: { code: '001', data } }), { times: 1 })
    await signIn(phone, 'admin')
    await expect(told, `${operation}`).toBeVisible()
    await expect(signInButton(phone)).toBeEnabled()
    await expect(told).toBeHidden()
  }
  await signIn(phone, 'admin')
  await expect(button(phone, '首页')).toBeVisible()
})

test('a tab that is slow to start leaves the sign-in of another one readable', async ({ phone, demo, context }) => {
  const slow = await context.newPage()
  await slow.addInitScript(() => {
    const make = crypto.subtle.generateKey
    const later = async (...how: Parameters<typeof make>) => {
      await new Promise((resolve) => setTimeout(resolve, 2000))
      return make.apply(crypto.subtle, how)
    }
    crypto.subtle.generateKey = later as typeof make
  })
  await slow.goto('/')
  await enterAs(phone, demo)
  // It starts at whatever the other one had come to by then.
  await expect(slow.getByRole('button').first()).toBeVisible()
  await phone.reload()
  await expect(button(phone, '首页')).toBeVisible()
})
