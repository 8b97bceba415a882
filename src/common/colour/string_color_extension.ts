export const StringColorExtension = {
  /** Returns the ARGB number of a colour text: "#rrggbb", which is opaque, or "#aarrggbb". The "#" may be missing. */
  toColor(text: string): number {
    const digits = text.replaceAll('#', '')
    // Checks all digits, because `parseInt` alone would read "12zz" as "12".
    if (!/^[0-9a-f]+$/i.test(digits)) throw new Error(`Not a colour: ${text}`)
    return Number.parseInt(digits.length === 6 ? `ff${digits}` : digits.slice(-8), 16)
  },
}
