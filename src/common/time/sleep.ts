/** Waits for the given time in ms. Even without a time, it lets other pending work run first. */
export const sleep = (milliseconds = 0): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))
