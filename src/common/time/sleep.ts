/** Resolves after the given time in ms. Even without one, other work that is waiting gets its turn. */
export const sleep = (milliseconds = 0): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))
