export const StringColorExtension = {
  /** Reads "#rrggbb", which is opaque, and "#aarrggbb", with or without the "#". */
  toColor(text: string): number {
    const digits = text.replaceAll('#', '')
    // `parseInt` alone would read "12zz" as "12".
    if (!/^[0-9a-f]+$/i.test(digits)) throw new Error(`Not a colour: ${text}`)
    return Number.parseInt(digits.length === 6 ? `ff${digits}` : digits.slice(-8), 16)
  },
}
