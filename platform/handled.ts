/** The message for errors without a text of their own. */
export const unexpected = '遇到错误,请稍后再试'

/** Failures that the user isn't told of: all, or only one kind. The caller deals with them. */
export type Quiet = boolean | 'refused' | 'unanswered'

/** Whether the user sees a message about the failure. */
export const isShown = (quiet: Quiet | undefined, failure: 'refused' | 'unanswered'): boolean => quiet !== true && quiet !== failure

/** An error that needs no further message: the user was told, or needn't know. */
export class Handled extends Error {
  override name = 'Handled'
  /** The message that the user read, for pages that keep showing it. */
  readonly text: string

  constructor(message: string, { text = '', ...options }: ErrorOptions & { text?: string } = {}) {
    super(message, options)
    this.text = text
  }
}

export const isHandled = (error: unknown): error is Handled => error instanceof Handled
