/** Resolves after `time` milliseconds. */
export const pause = (time = 0): Promise<undefined> => new Promise((resolve) => setTimeout(resolve, time))
