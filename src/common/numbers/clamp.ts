/** Returns the number if it lies between `min` and `max`, or else the nearer of these limits. */
export const clamp = (number: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, number))
