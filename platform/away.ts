/** Whether the phone may tell of something while the app isn't on the screen. Asked when the user does what it is good for. */
export async function askToNotify(): Promise<void> {
  if (typeof Notification !== 'undefined' && Notification.permission === 'default') await Notification.requestPermission()
}

/** Tells the user who works in another app. Each replaces the one before it. */
export function notifyAway(title: string, body: string): void {
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
  void navigator.serviceWorker?.getRegistration().then((registration) => registration?.showNotification(title, { body, tag: 'news' }))
}
