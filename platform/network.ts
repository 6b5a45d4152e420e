/** What the phone is connected by. Phones that don't tell count as free of charge. */
export function connection(): 'none' | 'cellular' | 'free' {
  if (!navigator.onLine) return 'none'
  const { type } = (navigator as Navigator & { connection?: { type?: string } }).connection ?? {}
  return type === 'cellular' ? 'cellular' : 'free'
}
