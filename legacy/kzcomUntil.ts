import { accMul, NumberDiv, typedNumber } from '../core/money'
import { fileAddress, fileShow } from '../core/stored-files'
import { openPartners } from '../config/settings/partners'
import { openFor } from '../platform/windows'
import type { PartnerName } from '../records/partners'
import { weekday } from '../records/day-span'
import { fileOf } from '../records/stored-names'

/** What older pages ask for at every turn, by the names that they know. */
export const kzcomUntil = {
  fileShow,
  /** A stored document, and its label, "|" and address. */
  fileShow2(FileDirectory: string, FileName: string): { Filename: string; filestr: string } {
    const { label, filename } = fileOf(FileName)
    return { Filename: FileName, filestr: filename && `${label}|${fileAddress(FileDirectory, filename)}` }
  },
  /** Names a day above what belongs to it. */
  GetDateDiff: (day: string): string => `${day} ${weekday(day)}`,
  numMulti: accMul,
  numDev: (value: number | string, by: number): number => NumberDiv(value, by, 10, true),
  /** A field's text while a number is typed, no larger than it may be. */
  inputkeyupNumber(text: string, decimals = 2, { max = Infinity }: { max?: number } = {}): string {
    const typed = typedNumber(text, decimals)
    return Number(typed) > max ? String(max) : typed
  },
  /** Lets the user change the list behind a picker. `reload` runs when he is back. */
  ComBtnSet: ({ iconBtn }: { iconBtn: { partner: PartnerName } }, reload: () => void): Promise<void> => openFor(openPartners(iconBtn.partner)).then(reload),
  /** The text in an open prompt is replaced by what is typed. */
  Muiprompt: (): void => document.querySelector<HTMLInputElement>('.dialog-field input')?.select(),
}
