/** Copies plain data. Windows exchange copies, so changes in one don't affect the other. */
export function copy<T>(value: T): T {
  return value === undefined ? value : JSON.parse(JSON.stringify(value))
}
