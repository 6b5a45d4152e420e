/** The message for errors without a text of their own. */
export const unexpected = '遇到错误,请稍后再试'

/** A failure that the user has already been told of. The lines after the `await` don't run, and nobody complains. */
export class Told extends Error {
  override name = 'Told'
  /** What the user read, for a page that keeps it on show. */
  readonly text: string

  constructor(message: string, { text = '', ...options }: ErrorOptions & { text?: string } = {}) {
    super(message, options)
    this.text = text
  }
}

export const isTold = (error: unknown): error is Told => error instanceof Told
