import { ifGiven } from '../../core/ask'
import type { Page } from '../../core/page'
import type { Credentials } from '../../core/sign-in'

/** Whether the credentials are valid. Doesn't sign in. */
export const opensAccount = async (request: Page['request'], credentials: Credentials): Promise<boolean> =>
  Boolean(await ifGiven(request('Login', credentials, { quiet: true })))
