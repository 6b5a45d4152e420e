/** Masks a phone number for users who may not see it. */
export const hiddenNumber = (number: string): string => number.replace(/^(.{3}).+(.{4})$/, '$1****$2')

/** The roles in a treatment or sale: labels and fields. */
export type Roles = readonly (readonly [label: string, field: string])[]

/** Finds a person with two roles. Empty roles are ignored. */
export function samePerson(parts: Roles, data: Readonly<Record<string, unknown>>): { fault: string; field: string } | undefined {
  for (const [, field] of parts) {
    const person = data[field]
    const taken = parts.filter((part) => person && data[part[1]] === person)
    if (taken.length > 1) return { fault: `${taken.map(([label]) => `【${label}】`).join('')}不可为同一人，请修改！`, field: taken.at(-1)![1] }
  }
}
