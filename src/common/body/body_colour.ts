import { ColorExt } from '#common/colour/color_ext.ts'

/**
 * Converts an ARGB number to the text with which an entry's body contains the colour: "#" with the ARGB digits, without the
 * alpha if the colour is opaque.
 */
export function formatBodyColour(argb: number): string {
  const digits = ColorExt.toHexString(argb).slice(1)
  return `#${digits.startsWith('ff') ? digits.slice(2) : digits}`
}

/**
 * Returns the ARGB number of a colour text, or undefined if the text isn't a colour. Leading zeros may be missing, because
 * other app versions omit them.
 */
export function parseBodyColour(text: unknown): number | undefined {
  const digits = typeof text === 'string' ? /^#?([0-9a-f]{1,8})$/i.exec(text)?.[1] : undefined
  if (digits === undefined) return undefined
  const argb = Number.parseInt(digits, 16)
  return digits.length === 6 ? (argb | 0xff000000) >>> 0 : argb
}
