export { restart as applyUpdate } from './app'

/** Keeps the app's files on the phone. Waits until the first page has what it needs. */
export function keepAppOnPhone(): void {
  if (!import.meta.env.PROD || !navigator.serviceWorker) return
  // Where the browser refuses, the app runs from the network alone.
  setTimeout(() => void navigator.serviceWorker.register('sw.js', { updateViaCache: 'none' }).catch(() => {}), 3000)
}

/** Whether the server has a newer build than the one that runs. */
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
 * Brings the newest build onto the phone. Answers what installs it for the next start; undefined when there is none or it
 * can't be had.
 */
export async function fetchUpdate(): Promise<(() => Promise<boolean>) | undefined> {
  if (!(await checkForUpdate())) return undefined
  const registration = await navigator.serviceWorker?.getRegistration()
  // Without a worker the next start fetches it.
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

/** False when the browser gives the worker up before. */
const reaches = (worker: ServiceWorker, state: ServiceWorkerState) => new Promise<boolean>((resolve) => {
  const look = () => {
    if (worker.state === 'redundant') resolve(false)
    else if (states.indexOf(worker.state) >= states.indexOf(state)) resolve(true)
  }
  worker.addEventListener('statechange', look)
  look()
})

// The entry's name changes with every file that the build is made of.
function entry(page: Document) {
  return page.querySelector('script[type=module]')?.getAttribute('src') ?? undefined
}
