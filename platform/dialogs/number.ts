export interface NumberWanted {
  min?: number
  max?: number
  /** The maximum number of decimals; 0 by default. */
  decimals?: number
  /** Whether an empty field counts as 0. */
  emptyIs0?: boolean
  /** Messages that replace the default ones. */
  texts?: { empty?: string; wrong?: string; /** Above `max`; `wrong` unless given. */ over?: string }
}

/** The message for an invalid number, or undefined if it is valid. */
export function numberFault(text: string, { min = 0, max = Infinity, decimals = 0, emptyIs0, texts = {} }: NumberWanted): string | undefined {
  if (!text.trim()) return emptyIs0 ? undefined : texts.empty ?? '请输入数字！'
  const range = max === Infinity ? `不小于${min}` : `${min}~${max}之间`
  const wrong = texts.wrong ?? `请输入${range}的${decimals ? `数（最多${decimals}位小数）` : '整数'}`
  const isNumber = /^-?(0|[1-9]\d*)(\.\d+)?$/.test(text.trim())
  const places = text.trim().split('.')[1]?.length ?? 0
  if (!isNumber || places > decimals || Number(text) < min) return wrong
  if (Number(text) > max) return texts.over ?? wrong
}
