/** Returns the number, or the nearer limit if it lies outside. */
export const clamp = (number: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, number))
