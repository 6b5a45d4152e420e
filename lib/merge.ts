import { asRead, isStored, saysSame } from './values'

type Fields = Readonly<Record<string, unknown>>

/** Fields that belong together for the user: a day and a time, or a code and its text. */
export interface Together {
  fields: readonly string[]
  texts?: readonly string[]
}

export const namesOf = ({ fields, texts = [] }: Together): string[] => [...fields, ...texts]

/**
 * Merges two versions of a record: `mine` from the form and `theirs` from the server, both based on `read`. Values that only
 * one side changed are taken from there. Conflicting values are `mine` and are listed in `both`.
 */
export function merge(read: Fields, mine: Fields, theirs: Fields, together: readonly Together[] = []) {
  const merged: Record<string, unknown> = {}
  const both: string[] = []
  const joined = new Set(together.flatMap(namesOf))
  const alone = Object.keys(theirs).filter((name) => !joined.has(name)).map((name): Together => ({ fields: [name] }))
  for (const entry of [...together, ...alone]) {
    const { fields } = entry
    const differ = (one: Fields, other: Fields, isSame = saysSame) => fields.some((name) => name in theirs && !isSame(one[name], other[name]))
    const isMine = differ(mine, read)
    for (const name of namesOf(entry)) if (name in theirs) merged[name] = (isMine ? mine : theirs)[name]
    if (isMine && differ(theirs, read) && differ(theirs, mine, isStored)) both.push(...fields)
  }
  return { merged, both }
}

/** The clauses of a text, with a comma before and after each, so that clauses can be found in other texts. */
const clausesOf = (text: string) => ['', ...text.split(/[\n，。；、,;]/).map((clause) => clause.trim()).filter(Boolean), ''].join()

/** Whether the user's text contains all that was added to the stored one, e.g. by an earlier save of theirs without a reply. */
export function holdsAddition(from: unknown, stored: unknown, mine: unknown): boolean {
  const [start, there, own] = [from, stored, mine].map((text) => clausesOf(asRead(text))) as [string, string, string]
  return there.includes(start) && own.includes(there)
}

/** Adds the user's text to the stored one. If both still contain the text that the user started from, only their addition is added. */
export function joinedTexts(from: unknown, stored: unknown, mine: unknown): string {
  const [before, theirs, text] = [from, stored, mine].map(asRead) as [string, string, string]
  const [start, there] = [clausesOf(before), clausesOf(theirs)]
  const own = text.startsWith(before) && clausesOf(text).startsWith(start) && there.includes(start)
    ? text.slice(before.length).replace(/^[\s，。；、,;]+/, '')
    : text
  return there.includes(clausesOf(own)) ? theirs : `${theirs}\n${own}`
}

/** Two texts without the lines that both begin with. */
export function whereTheyDiffer(...texts: [string, string]): string[] {
  const [one, other] = texts.map((text) => text.split('\n')) as [string[], string[]]
  const last = Math.min(one.length, other.length) - 1
  const at = one.findIndex((line, place) => place === last || line !== other[place])
  return [one, other].map((lines) => (at ? ['…', ...lines.slice(at)] : lines).join('\n'))
}
