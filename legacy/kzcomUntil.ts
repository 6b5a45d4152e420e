import { partnersPage } from '../config/settings/partners'
import { fileAddress, fileShow } from '../core/stored-files'
import { accMul, NumberDiv, typedNumber } from '../lib/money'
import { openFor } from '../platform/windows'
import type { PartnerName } from '../records/partners'
import { weekday } from '../records/day-span'
import { fileOf } from '../records/stored-names'

/** Common functions under the names that older pages use. */
export const kzcomUntil = {
  fileShow,
  /** A stored document and its label, "|" and address. */
  fileShow2(FileDirectory: string, FileName: string): { Filename: string; filestr: string } {
    const { label, filename } = fileOf(FileName)
    return { Filename: FileName, filestr: filename && `${label}|${fileAddress(FileDirectory, filename)}` }
  },
  /** Adds the weekday to a day, as a heading. */
  GetDateDiff: (day: string): string => `${day} ${weekday(day)}`,
  numMulti: accMul,
  numDev: (value: number | string, by: number): number => NumberDiv(value, by, 10, true),
  /** Limits the text of a number field while the user types. */
  inputkeyupNumber(text: string, decimals = 2, { max = Infinity }: { max?: number } = {}): string {
    const typed = typedNumber(text, decimals)
    return Number(typed) > max ? String(max) : typed
  },
  /** Opens the page that edits a picker's list, then calls `reload`. */
  ComBtnSet: ({ iconBtn }: { iconBtn: { partner: PartnerName } }, reload: () => void): Promise<void> => openFor(partnersPage(iconBtn.partner)).then(reload),
  /** Selects the text of an open prompt, so that typing replaces it. */
  Muiprompt: (): void => document.querySelector<HTMLInputElement>('.dialog-field input')?.select(),
}
