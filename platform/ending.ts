let isEnding = false

/** Stops all requests before a restart. The next user may already be stored, and open pages would send in their name. */
export const endApp = (): void => void (isEnding = true)

/** Whether a restart has begun. */
export const hasEnded = (): boolean => isEnding
