/** Returns the number, or the nearer limit if it lies outside. */
export const clamp = (number: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, number))
