/** Value that is stored instead of the time of the last question if the user doesn't want to be asked again. */
export const neverAskAgainValue = -1
