/** Asks for permission to show notices while the app is in the background. Called when the user starts something that uses them. */
export async function askToNotify(): Promise<void> {
  if (typeof Notification !== 'undefined' && Notification.permission === 'default') await Notification.requestPermission()
}

const registration = async () => navigator.serviceWorker?.getRegistration()

/** The action for a tap on the latest notice. It runs when the app is back on the screen. */
let tapped = () => {}
if (typeof navigator !== 'undefined') navigator.serviceWorker?.addEventListener('message', ({ data }) => data === 'notice tapped' && tapped())

/** Shows a notice while the user is in another app. It replaces the previous one. */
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
