/** What one window hands another is plain data and is copied on the way, so that neither changes the other's. */
export function copy<T>(value: T): T {
  return value === undefined ? value : JSON.parse(JSON.stringify(value))
}
