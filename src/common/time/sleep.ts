/** Lets all others go on for so long, or at least for a moment. */
export const sleep = (milliseconds = 0): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))
