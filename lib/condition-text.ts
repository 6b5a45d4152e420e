/** The text of a list's condition. `all`: it doesn't restrict the list, or only to a branch (`of`) of a tree. */
export type ConditionText = string | { all: string; of?: string }

export const conditionText = (text: ConditionText): string =>
  typeof text === 'string' ? text : [text.of, text.all].filter(Boolean).join(' - ')
