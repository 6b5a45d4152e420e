/*
 * Checks the staff's side of the chat while the connection breaks, falls silent or returns.
 * `demo.chat` plays the server: `hear` brings in a guest's message, `cut` and `back` break and
 * restore the line, and `talks` holds what has arrived. Messages travel over a WebSocket, and the
 * history from `msg/list` fills the gaps, so the tests block one or the other and compare the
 * screen with `talks`. Where waiting times matter, the browser's clock is installed before the
 * chat opens and then moved by hand.
 */
import type { Page } from '@playwright/test'
import { enterWithChat } from './support/chat'
import { enterOn, startOn } from './support/opener'
import { loadedParts, onTop, press, title, top, windowsOf } from './support/screens'
import { button, signIn, signInButton } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * The text becomes a pattern, so any part of the entry will do: a guest's name, but also a mark
 * such as 草稿.
 */
const talk = (phone: Page, name: string) => onTop(phone, new RegExp(name))
const messages = (phone: Page) => top(phone).locator('.message p')
const box = (phone: Page) => top(phone).locator('textarea')
/**
 * Returns after the tap, not when the message has arrived. Callers that need it on the server must
 * wait for that.
 */
async function write(phone: Page, text: string) {
  await box(phone).fill(text)
  await press(phone, '发送')
}

test('messages written while the connection is down arrive once and in order', async ({ phone, demo }) => {
  const { chat } = demo
  // Keeps the demo's guest from answering. A reply would get in between the messages whose order
  // is checked.
  chat.thinks = undefined
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await talk(phone, demo.clinic.patients.find(1)!.PatientName).tap()
  await expect(messages(phone)).toHaveText(['你好，我想预约洗牙'])
  await write(phone, '您好，')
  // The message must be on the server before the line is cut. Otherwise it would be one of those
  // written offline.
  await expect.poll(() => chat.talks[0]!.messages.length).toBe(2)

  chat.cut()
  await expect(title(phone)).toContainText('未连接')
  await write(phone, '明天上午可以吗？')
  await write(phone, '十点')
  await expect(messages(phone)).toHaveText(['你好，我想预约洗牙', '您好，', '明天上午可以吗？', '十点'])
  // The server gets this while the phone's two messages are still waiting, so it must end up
  // before them, although the phone showed them first.
  chat.hear('wx-zhang', '在吗？')
  chat.back()
  const all = ['你好，我想预约洗牙', '您好，', '在吗？', '明天上午可以吗？', '十点']
  // The page reconnects in its own time, which can take longer than the usual timeout.
  await expect(messages(phone)).toHaveText(all, { timeout: 20_000 })
  expect(chat.talks[0]!.messages.map(({ content }) => content)).toEqual(all)
  await expect(top(phone).locator('.van-loading')).toHaveCount(0)

  await box(phone).fill('还没写完')
  await press(phone, '返回')
  await expect(talk(phone, '草稿')).toContainText('还没写完')
  // After a reload nothing is left in the page's memory, so the draft must have been stored.
  await phone.reload()
  await button(phone, /^消息/).tap()
  await talk(phone, '草稿').tap()
  await expect(box(phone)).toHaveValue('还没写完')
})

test('a message stays in the text box without a network, and the user reads why', async ({ phone, demo, context }) => {
  const arrived = loadedParts(phone, 'DialogBox', 'news')
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await talk(phone, '小雨').tap()
  await expect(messages(phone)).toHaveCount(1)
  await box(phone).fill('您好')
  // The dialog and the notices are loaded separately. Offline they could no longer be fetched, so
  // both must have arrived before the network goes.
  await arrived
  await context.setOffline(true)
  await expect(phone.getByText('网络已断开...')).toBeVisible()
  // Going back closes the notice. The conversation underneath must stay open.
  await phone.goBack()
  await expect(title(phone)).toHaveText('小雨 (未连接)')
  await press(phone, '发送')
  await expect(phone.getByText('网络连接出错...')).toBeVisible()
  await context.setOffline(false)
  await expect(phone.getByText('网络已恢复')).toBeVisible()
  await expect(title(phone)).toHaveText('小雨')
  // The failed attempt must not have emptied the box.
  await expect(box(phone)).toHaveValue('您好')
  await press(phone, '发送')
  await expect(messages(phone)).toHaveText(['请问矫正大概多少钱？', '您好'])
  await expect(phone.getByText('网络连接出错...')).toHaveCount(0)
})

test('messages over a connection that silently fails are neither lost nor sent twice', async ({ phone, demo, browser }) => {
  const { chat } = demo
  chat.thinks = undefined
  let isDeaf = false
  await phone.routeWebSocket(/\/chat\//, (line) => {
    // Replies pass through here until `isDeaf` is set. The line stays open, so the page gets no
    // sign of the failure. What the page sends still reaches the server, because Playwright
    // forwards a direction that has no handler.
    const server = line.connectToServer()
    server.onMessage((frame) => void (isDeaf || line.send(frame)))
  })
  // Has to come before the page is opened, so that its timers run on this clock.
  await phone.clock.install()
  // A second device with a session of its own. It has neither the deaf line nor the stopped clock.
  const colleague = await browser.newPage({ ...test.info().project.use, baseURL: demo.url })
  for (const one of [phone, colleague]) {
    await enterWithChat(one, demo)
    await button(one, /^消息/).tap()
    await talk(one, '小雨').tap()
    await expect(messages(one)).toHaveCount(1)
  }
  isDeaf = true
  await write(phone, '请稍等')
  // The colleague's screen shows that the server has the message, while the phone can't know this.
  await expect(messages(colleague)).toHaveText(['请问矫正大概多少钱？', '请稍等'])
  await write(colleague, '两万左右')
  await expect(messages(colleague)).toHaveCount(3)
  // The message isn't sent again automatically while it is unknown whether it arrived.
  const asked = phone.waitForRequest('**/msg/list')
  // The history would tell the phone that its message has arrived, so this way is closed, too.
  await phone.route('**/msg/list', (route) => route.abort())
  await phone.clock.runFor(16_000)
  await asked
  await phone.clock.runFor(16_000)
  // The phone has noticed the silence and asked for the history in vain. Another 16 seconds later
  // the server must still have received the message just once.
  expect(chat.frames.filter(({ content }) => content === '请稍等')).toHaveLength(1)
  await phone.unroute('**/msg/list')
  isDeaf = false
  // Now the history can be read. The phone must recognise its own message in it and also pick up
  // the colleague's reply that it missed.
  await phone.clock.runFor(6000)
  const all = ['请问矫正大概多少钱？', '请稍等', '两万左右']
  for (const one of [phone, colleague]) await expect(messages(one)).toHaveText(all)
  await expect(top(phone).locator('.van-loading')).toHaveCount(0)

  // After a minute without a connection the message waits until the user sends it again.
  chat.cut()
  await write(phone, '欢迎来面诊')
  // One second more than the minute after which the page gives up.
  await phone.clock.runFor(61_000)
  await expect(onTop(phone, '重新发送')).toBeVisible()
  await press(phone, '返回')
  await talk(phone, '未发送').tap()
  chat.back()
  // The browser itself never lost its network, so the event that prompts the page to reconnect has
  // to be sent by hand.
  await phone.evaluate(() => dispatchEvent(new Event('online')))
  await phone.clock.runFor(1000)
  await expect(title(phone)).toHaveText('小雨')
  await press(phone, '重新发送')
  await expect(onTop(phone, '重新发送')).toBeHidden()
  expect(chat.talks[2]!.messages.map(({ content }) => content)).toEqual([...all, '欢迎来面诊'])
  await colleague.close()
})

test('a message sent before the history has loaded hides none of it', async ({ phone, demo }) => {
  const { chat } = demo
  chat.thinks = undefined
  // All messages have the same time, so the whole history is read at once.
  const now = demo.clinic.now()
  demo.clinic.now = () => now
  for (let at = 1; at <= 20; at++) chat.hear('wx-new', `第${at}条`)
  await enterWithChat(phone, demo)
  await phone.route('**/msg/list', (route) => route.abort())
  await button(phone, /^消息/).tap()
  await talk(phone, '小雨').tap()
  await expect(onTop(phone, /重试/)).toBeVisible()
  await write(phone, '您好')
  chat.hear('wx-new', '在吗？')
  // New messages show at once, but they must not pass for the whole conversation. The offer to
  // load the rest has to stay.
  await expect(messages(phone)).toHaveText(['您好', '在吗？'])
  await expect(onTop(phone, '加载失败，点击重试')).toBeVisible()
  await phone.unroute('**/msg/list')
  // Nothing has been tapped, so the page must have tried again by itself. The guest's first
  // message, the 20 from the loop and the two new ones make 23.
  await expect(messages(phone)).toHaveCount(23)
  await expect(top(phone).getByText('没有更多了')).toBeAttached()
})

test('a phone that was offline for long shows every message, and sends its own in order', async ({ phone, demo }) => {
  const { chat } = demo
  chat.thinks = undefined
  let isMute = false
  await phone.routeWebSocket(/\/chat\//, (line) => {
    const server = line.connectToServer()
    // The reverse of a deaf line: what the page sends disappears, while the server's messages
    // still come through.
    line.onMessage((frame) => void (isMute || server.send(frame)))
  })
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await talk(phone, '小雨').tap()
  await expect(messages(phone)).toHaveCount(1)
  isMute = true
  await write(phone, '您好，')
  // The first message was sent into the mute line, the second is written with no line at all. Both
  // have to be delivered later, in this order.
  chat.cut()
  await expect(title(phone)).toContainText('未连接')
  await write(phone, '两万左右')
  const missed = Array.from({ length: 25 }, (_, at) => `第${at + 1}条`)
  for (const content of missed) chat.hear('wx-new', content)

  // A message arrives live before the history can be read.
  isMute = false
  await phone.route('**/msg/list', (route) => route.abort())
  const asked = phone.waitForRequest('**/msg/list')
  chat.back()
  await asked
  await expect(title(phone)).toHaveText('小雨')
  // Arrives over the new line while the 25 messages before it are still missing. The page must not
  // take it as a sign that it is up to date.
  chat.hear('wx-new', '在吗？')
  await expect(messages(phone).filter({ hasText: '在吗？' })).toBeVisible()
  await phone.unroute('**/msg/list')
  // One from before, 25 missed, one live and two of the phone's own: 29.
  await expect(messages(phone)).toHaveCount(29)
  await expect.poll(() => chat.talks[2]!.messages.map(({ content }) => content)).toEqual(['请问矫正大概多少钱？', ...missed, '在吗？', '您好，', '两万左右'])
})

test('a chat server that is down is asked less and less often, until the conversation is closed', async ({ phone, demo }) => {
  await phone.clock.install()
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  let asked = 0
  await phone.route('**/msg/list', (route) => {
    asked++
    return route.abort()
  })
  const wait = async (minutes: number) => {
    // Twelve steps of five seconds make a minute. After each step the failed requests can end and
    // the page can plan its next attempt, which wouldn't happen if the clock jumped ahead at once.
    for (let at = 0; at < 12 * minutes; at++) {
      await phone.clock.runFor(5000)
      await untilIdle(phone)
    }
  }
  await talk(phone, '小雨').tap()
  await wait(3)
  expect(asked).toBeGreaterThan(4)
  // Asking at every step would make about 36 requests in three minutes. Fewer than 12 means that
  // the pauses grow.
  expect(asked).toBeLessThan(12)
  await press(phone, '返回')
  // Gives attempts that were already planned time to run out. After that the count must stand
  // still.
  await wait(1)
  const before = asked
  await wait(2)
  expect(asked).toBe(before)
})

test('a message that a guest sends while their file is open shows when the user returns to the chat', async ({ phone, demo }) => {
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await talk(phone, '张伟').tap()
  await expect(messages(phone)).toHaveCount(1)
  await press(phone, '查看档案')
  await expect(title(phone)).not.toHaveText('张伟')
  // The guest writes while the line is down and the chat lies behind the file. Nothing announces
  // the message later, so the page has to fetch it.
  demo.chat.cut()
  demo.chat.hear('wx-zhang', '还有位置吗？')
  demo.chat.back()
  await press(phone, '返回')
  await expect(messages(phone)).toHaveText(['你好，我想预约洗牙', '还有位置吗？'])
})

test('older messages stay in place on the screen while new ones arrive', async ({ phone, demo }) => {
  const { chat } = demo
  for (let at = 1; at <= 200; at++) chat.hear('wx-li', `第${at}条`)
  await enterWithChat(phone, demo)
  // Starts the app directly in the conversation. The second call therefore counts as a restart.
  const open = () => startOn(phone, 'app/chat/chatting', { visitorid: 'wx-li', name: '李女士', PatientID: 2 })
  await open()
  await expect(messages(phone).last()).toBeVisible()
  // An unsent message stays at the bottom, even after a restart of the app.
  chat.cut()
  await write(phone, '稍等')
  await open()
  await expect(onTop(phone, '重新发送')).toBeVisible()
  chat.back()
  // The list grows upwards, so the latest messages come first in the document.
  const block = top(phone).locator('.block')
  const said = (at: number) => messages(phone).filter({ hasText: new RegExp(`^第${at}条$`) })
  await expect(said(200)).toBeInViewport()
  const list = top(phone).locator('.messages')
  await expect(async () => {
    // In a list that grows upwards, `scrollTop` is 0 at the bottom and negative above, so minus
    // the full height leads to the top. Older messages load in portions, which is why the
    // scrolling is repeated until the very first one appears.
    await list.evaluate((element) => (element.scrollTop = -element.scrollHeight))
    await expect(block.last().locator('p').first()).toHaveText('昨天补的牙还有点酸，正常吗？', { timeout: 200 })
  }).toPass()
  // The guest's first message, 200 from the loop and the unsent one that has now gone out.
  await expect(messages(phone)).toHaveCount(202)
  const place = said(5)
  await place.scrollIntoViewIfNeeded()
  // The place on the screen is what matters. Thirty new messages may shift it by less than three
  // pixels.
  const before = (await place.boundingBox())!.y
  for (let at = 201; at <= 230; at++) chat.hear('wx-li', `第${at}条`)
  await expect(button(phone, /新消息/)).toContainText('30')
  expect(Math.abs((await place.boundingBox())!.y - before)).toBeLessThan(3)
  // The button leads to the first unread message.
  await button(phone, /新消息/).tap()
  await expect(said(201)).toBeInViewport()
  // Jumping to the latest message instead would make the user miss those in between.
  await expect(said(230)).not.toBeInViewport()
  await expect(button(phone, /新消息/)).toBeHidden()
})

test("messages show their authors' photos, and only guests with a file can be looked up", async ({ phone, demo: { clinic, chat }, demo }) => {
  const photo = clinic.archiveFiles.find(1)!.FileName
  // The guest and user 1 get a photo that is known to exist. User 2 gets none.
  clinic.patients.find(1)!.PhotoThumbnailFile = clinic.users.find(1)!.ImageFile = photo
  const { sendtime } = chat.talks[0]!.messages[0]!
  // Added before the chat is opened, so they are read as history: a voice note from the guest, a
  // text by a colleague and one by the user.
  chat.talks[0]!.messages.push(
    { id: 91, type: 1, content: '', contenttype: 1, msg: { content: { length: '00:06' } }, sendtime },
    { id: 92, type: 0, content: '同事写的', contenttype: 'text', UserID: 2, sendtime },
    { id: 93, type: 0, content: '我写的', contenttype: 'text', UserID: 1, sendtime },
  )
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await talk(phone, '张伟').tap()
  const said = top(phone).locator('.message')
  await expect(said.locator('.voice-note')).toHaveText('00:06')
  // `naturalWidth` is above 0 only after the image has really loaded. The two messages of the
  // guest and the user's own have photos, the colleague's has none.
  await expect.poll(() => said.evaluateAll((all) => all.map((one) => Boolean(one.querySelector<HTMLImageElement>('.portrait img')?.naturalWidth)))).toEqual([true, true, false, true])
  await press(phone, '返回')
  await talk(phone, '小雨').tap()
  await expect(messages(phone)).toHaveCount(1)
  await expect(onTop(phone, '查看档案')).toHaveCount(0)
})

test('the notice of a new message leads to the conversation', async ({ phone, demo }) => {
  await enterWithChat(phone, demo)
  await expect(phone.getByLabel('有新消息')).toBeVisible()
  demo.chat.hear('wx-new', '在吗？', '小雨')
  await phone.getByText('小雨：在吗？').tap()
  await expect(title(phone)).toHaveText('小雨')
  await expect(messages(phone).last()).toHaveText('在吗？')
  // From now on the guest answers without a delay, so the last message is the reply and not 在的.
  demo.chat.thinks = 0
  await write(phone, '在的')
  await expect(messages(phone).last()).toHaveText('好的，谢谢！')
})

/** Simulates the phone's notices, which headless browsers don't support. */
const putTray = (phone: Page) => phone.addInitScript(() => {
  // Kept in `sessionStorage`, so the notices outlive a reload of the page. A new notice replaces
  // the list and closing one empties it, so the tray holds one at most.
  const keep = (titles: string[]) => sessionStorage.setItem('tray', JSON.stringify(titles))
  const registration = {
    showNotification: async (title: string) => keep([title]),
    getNotifications: async () => (JSON.parse(sessionStorage.getItem('tray') ?? '[]') as string[]).map(() => ({ close: () => keep([]) })),
  }
  // `permission` has just a getter, so a plain assignment would change nothing.
  Object.defineProperty(Notification, 'permission', { value: 'granted' })
  navigator.serviceWorker.getRegistration = async () => registration as never
})

test("a notice doesn't open the conversation while the user has to sign in", async ({ phone, demo }) => {
  const inTray = () => phone.evaluate(() => sessionStorage.getItem('tray'))
  // Changes the value without sending an event, so the page has to look at it when a message
  // arrives. `configurable` allows the second call to define it again.
  const setAway = (isAway: boolean) => phone.evaluate((value) => void Object.defineProperty(document, 'hidden', { value, configurable: true }), isAway)
  await putTray(phone)
  await enterWithChat(phone, demo)
  await expect(phone.getByLabel('有新消息')).toBeVisible()
  await setAway(true)
  demo.chat.hear('wx-zhang', '能改到周五吗？')
  await expect.poll(inTray).toContain(demo.clinic.patients.find(1)!.PatientName)
  await setAway(false)

  // Ends the session on the server. The page learns of it with its next request, which the tap on
  // 业务 causes.
  demo.clinic.sessions.clear()
  await button(phone, '业务').tap()
  await expect(signInButton(phone)).toBeVisible()
  // Plays the service worker's message after a tap on the notice, as there is no real notice to
  // tap.
  await phone.evaluate(() => void navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data: 'notice tapped' })))
  // A count of 0 is true right away. Waiting first gives a conversation the chance to open by
  // mistake.
  await untilIdle(phone)
  await expect(windowsOf(phone, 'app/chat/chatting')).toHaveCount(0)
  await signIn(phone, 'reception')
  await expect(phone.getByText('欢迎：王丽娜登录APP')).toBeVisible()
  await expect.poll(inTray).toBe('[]')
})

test("guests are grouped by their initials, and the chat's trial pages work", async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/chat/address2')
  await expect(top(phone).locator('.list-row').first()).toBeVisible()
  // In pinyin the two names begin with Z and W, so they must not share a card.
  await expect(top(phone).locator('.row-card', { hasText: '张伟' })).not.toContainText('王芳')
  await startOn(phone, 'app/chat/address')
  await press(phone, '开始录音')
  await expect(top(phone).getByText('00:00:01')).toBeVisible()
  await press(phone, '停止录音')
  await expect(top(phone)).toContainText(/录音完成：\d+\.mp3/)
  await press(phone, '上传录音')
  await expect(top(phone)).toContainText('文件上传成功')
  // The duration is `NaN` until the sound has loaded, hence the repeated reading.
  await expect.poll(() => top(phone).locator('audio').evaluate((sound: HTMLAudioElement) => sound.duration)).toBeGreaterThan(0.5)
  // The wait begins before the tap, otherwise the file chooser could open unnoticed.
  const chooser = phone.waitForEvent('filechooser')
  await press(phone, '上传图片')
  await (await chooser).setFiles('public/icons/icon-512.png')
  await expect.poll(() => top(phone).locator('img').evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(512)
  await startOn(phone, 'app/chat/view/001')
  await press(phone, 'Info')
  await press(phone, 'Error')
  await expect(top(phone).getByRole('status')).toHaveText(['i这是一条info', '×这是一条error'])
  // Nobody closes the two hints. They have to disappear by themselves.
  await expect(top(phone).getByRole('status')).toHaveCount(0)
  await startOn(phone, 'app/chat/chatting__2', { frienddata: { friendNickname: '小雨' } })
  await expect(top(phone).locator('.message')).toHaveCount(18)
  await startOn(phone, 'app/report/chat-report')
  await press(phone, '提交')
  await expect(phone.getByText('请输入举报描述').last()).toBeVisible()
})
