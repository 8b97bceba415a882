/** Stored instead of the time of the last request if the user doesn't want to be asked again. */
export const neverAskAgainTime = -1
