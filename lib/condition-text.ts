/** The text of a list's condition. `all`: it doesn't restrict the list, or only to a branch (`of`) of a tree. */
export type ConditionText = string | { all: string; of?: string }

/** Empty for a condition without a text, such as a person without a name. */
export const conditionText = (text: ConditionText | null | undefined): string =>
  text && typeof text === 'object' ? [text.of, text.all].filter(Boolean).join(' - ') : text ?? ''
