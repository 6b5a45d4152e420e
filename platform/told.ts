/** A failure that the user has already been told of. The lines after the `await` don't run, and nobody complains. */
export class Told extends Error {
  override name = 'Told'
}

export const isTold = (error: unknown): error is Told => error instanceof Told
