import { isStored, saysSame } from './values'

type Fields = Readonly<Record<string, unknown>>

/** Fields that are one thing to the user: a day and a time, or a code with the text that the server gives to it. */
export interface Together {
  fields: readonly string[]
  texts?: readonly string[]
}

/**
 * What a record is to hold that two people change at the same time. Each has started from what was `read`: `mine` stands
 * in the form, `theirs` is stored by now. What only one of them changed is his. What both changed, each in his own way,
 * stays mine and is named in `both`.
 */
export function merge(read: Fields, mine: Fields, theirs: Fields, together: readonly Together[] = []) {
  const merged: Record<string, unknown> = {}
  const both: string[] = []
  const joined = new Set(together.flatMap(({ fields, texts = [] }) => [...fields, ...texts]))
  const alone = Object.keys(theirs).filter((name) => !joined.has(name)).map((name): Together => ({ fields: [name] }))
  for (const { fields, texts = [] } of [...together, ...alone]) {
    const differ = (one: Fields, other: Fields, isSame = saysSame) => fields.some((name) => name in theirs && !isSame(one[name], other[name]))
    const isMine = differ(mine, read)
    for (const name of [...fields, ...texts]) if (name in theirs) merged[name] = (isMine ? mine : theirs)[name]
    if (isMine && differ(theirs, read) && differ(theirs, mine, isStored)) both.push(...fields)
  }
  return { merged, both }
}
