/** The phone's connection type. "free" if the browser doesn't report it. */
export function connection(): 'none' | 'cellular' | 'free' {
  if (!navigator.onLine) return 'none'
  const { type } = (navigator as Navigator & { connection?: { type?: string } }).connection ?? {}
  return type === 'cellular' ? 'cellular' : 'free'
}
