import { formatDate } from '../../lib/dates'

let latest = 0

/** A unique name for a new file: the day's folder and the time. */
export function createfilename(): string {
  latest = Math.max(Date.now(), latest + 1)
  return `${formatDate(new Date(latest), 'yyyyMMdd')}/${latest}`
}

/** The file's extension, or one for its type if it has none that is valid in an address. */
export function suffixOf({ name, type }: Pick<File, 'name' | 'type'>): string {
  const own = /\.[A-Za-z0-9]{1,8}$/.exec(name)?.[0]
  return own ?? `.${/^image\/([a-z0-9]+)$/.exec(type)?.[1]?.replace('jpeg', 'jpg') ?? 'bin'}`
}
