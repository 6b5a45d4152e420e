export { restart as applyUpdate } from './app'

/** Stores the app's files on the phone, after the first page has loaded. */
export function keepAppOnPhone(): void {
  if (!import.meta.env.PROD || !navigator.serviceWorker) return
  // If the browser refuses, the app runs from the network.
  setTimeout(() => void navigator.serviceWorker.register('sw.js', { updateViaCache: 'none' }).catch(() => {}), 3000)
}

/** Whether the web server has a newer build. */
export async function checkForUpdate(): Promise<boolean> {
  try {
    const reply = await fetch('./', { cache: 'no-store' })
    const newest = entry(new DOMParser().parseFromString(await reply.text(), 'text/html'))
    return newest !== undefined && newest !== entry(document)
  } catch {
    return false
  }
}

/**
 * Downloads the latest build. Returns the function that installs it for the next start, or undefined if there is no newer build
 * or the download fails.
 */
export async function fetchUpdate(): Promise<(() => Promise<boolean>) | undefined> {
  if (!(await checkForUpdate())) return undefined
  const registration = await navigator.serviceWorker?.getRegistration()
  // Without a service worker the next start loads it from the network.
  if (!registration) return async () => true
  try {
    await registration.update()
  } catch {
    return undefined
  }
  const worker = registration.installing
  if (!worker) return async () => true
  return await reaches(worker, 'installed') ? () => reaches(worker, 'activated') : undefined
}

const states: readonly ServiceWorkerState[] = ['installing', 'installed', 'activating', 'activated']

/** Resolves when the worker reaches the state. False if the browser discards it first. */
const reaches = (worker: ServiceWorker, state: ServiceWorkerState) => new Promise<boolean>((resolve) => {
  const look = () => {
    if (worker.state === 'redundant') resolve(false)
    else if (states.indexOf(worker.state) >= states.indexOf(state)) resolve(true)
  }
  worker.addEventListener('statechange', look)
  look()
})

// The entry's file name contains a hash of the complete build.
function entry(page: Document) {
  return page.querySelector('script[type=module]')?.getAttribute('src') ?? undefined
}
