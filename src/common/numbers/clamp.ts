/** The number itself, or the nearer end where it lies beyond. */
export const clamp = (number: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, number))
