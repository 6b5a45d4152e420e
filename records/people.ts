/** Who takes part in something, by the label of his part and its field. */
export type Parts = readonly (readonly [label: string, field: string])[]

/** One person takes one part. Parts that nobody takes don't count. */
export function samePerson(parts: Parts, data: Readonly<Record<string, unknown>>): { fault: string; field: string } | undefined {
  const seen = new Map<string, string>()
  for (const [label, field] of parts) {
    const person = String(data[field] ?? '')
    if (!Number(person)) continue
    const other = seen.get(person)
    if (other) return { fault: `【${other}】【${label}】不可为同一人，请修改！`, field }
    seen.set(person, label)
  }
}
