/** A telephone number as it stands for whoever may not see it. */
export const hiddenNumber = (number: string): string => number.replace(/^(\d{3})\d+(\d{4})$/, '$1****$2')

/** Who takes part in something, by the label of his part and its field. */
export type Parts = readonly (readonly [label: string, field: string])[]

/** One person takes one part. Parts that nobody takes don't count. */
export function samePerson(parts: Parts, data: Readonly<Record<string, unknown>>): { fault: string; field: string } | undefined {
  for (const [, field] of parts) {
    const person = data[field]
    const taken = parts.filter((part) => person && data[part[1]] === person)
    if (taken.length > 1) return { fault: `${taken.map(([label]) => `【${label}】`).join('')}不可为同一人，请修改！`, field: taken.at(-1)![1] }
  }
}
