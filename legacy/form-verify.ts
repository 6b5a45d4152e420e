/*
 * Reduces lists of checks to their first failure, passes its message to `showError` and returns
 * true if there was none. The checking itself is done by the imported functions, which are also
 * exposed here unchanged.
 */
import { linkRule, type LinkedCheck } from '../lib/linked-checks'
import { rule } from '../lib/rules'
import { checkField, firstFailure, firstLinkedFailure, type CheckEntry } from '../lib/verify'
import { complain } from '../platform/dialogs'

function showError(msg = '', errorMsg = ''): void {
  complain(errorMsg || msg)
}

/** Validates values before they are sent. Shows a message about the first failure. */
export const FormVerify = {
  rule,
  checkField,
  linkRule,
  showError,
  verify({ data }: { data: readonly CheckEntry[] }): boolean {
    const failure = firstFailure(data)
    if (failure) showError(failure.message)
    return !failure
  },
  linkVerify({ data }: { data?: LinkedCheck | readonly LinkedCheck[] }): boolean {
    // Without `data` nothing is checked and the result is true.
    const failed = data && firstLinkedFailure(data)
    if (failed) showError(failed.msg)
    return !failed
  },
}
