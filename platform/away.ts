/** Whether the phone may tell of something while the app isn't on the screen. Asked when the user does what it is good for. */
export async function askToNotify(): Promise<void> {
  if (typeof Notification !== 'undefined' && Notification.permission === 'default') await Notification.requestPermission()
}

const registration = async () => navigator.serviceWorker?.getRegistration()

/** What a tap on the latest notice does, once the app is back on the screen. */
let tapped = () => {}
if (typeof navigator !== 'undefined') navigator.serviceWorker?.addEventListener('message', ({ data }) => data === 'notice tapped' && tapped())

/** Tells the user who works in another app. Each replaces the one before it. */
export function notifyAway(title: string, body: string, onTap: () => void): void {
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
  tapped = onTap
  void registration().then((ours) => ours?.showNotification(title, { body, tag: 'news' }))
}

/** Removes the app's notices and the number on its icon, after a sign-out or when the app starts. */
export async function takeBackNotices(): Promise<void> {
  tapped = () => {}
  navigator.clearAppBadge?.().catch(() => {})
  const notices = await (await registration())?.getNotifications({ tag: 'news' })
  notices?.forEach((notice) => notice.close())
}
