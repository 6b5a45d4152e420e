import { getBLen } from '../../core/text'

/** Labels are as wide as the longest needs, so that all values start at one line. */
export function labelWidth(labelled: readonly { label?: string }[]) {
  const longest = Math.max(...labelled.map(({ label = '' }) => getBLen(label) / 2), 0)
  return { '--van-field-label-width': `${Math.min(Math.max(longest, 4), 8) + 0.2}em` }
}
