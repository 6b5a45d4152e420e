let isEnding = false

/** The app starts anew, maybe for somebody else: what its pages still send would go in his name. */
export const endApp = (): void => void (isEnding = true)

/** From then on nothing may leave the phone. */
export const hasEnded = (): boolean => isEnding
