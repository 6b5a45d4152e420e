import { formatDate } from '../dates'

let latest = 0

/** The name under which a store keeps a new file: the day's folder and the time, which no two files share. */
export function createfilename(): string {
  latest = Math.max(Date.now(), latest + 1)
  return `${formatDate(new Date(latest), 'yyyyMMdd')}/${latest}`
}

/** ".jpg": the file's own, or one that fits its type when it has none that a store's address could bear. */
export function suffixOf({ name, type }: Pick<File, 'name' | 'type'>): string {
  const own = /\.[A-Za-z0-9]{1,8}$/.exec(name)?.[0]
  return own ?? `.${/^image\/([a-z0-9]+)$/.exec(type)?.[1]?.replace('jpeg', 'jpg') ?? 'bin'}`
}
