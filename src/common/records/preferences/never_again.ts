/** Stands where the time is kept at which the person was last asked something, when they want no more of it. */
export const neverAgain = -1
