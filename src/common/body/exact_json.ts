/**
 * JSON whose numbers come back as they were written: `JSON.parse` makes 18 of 18.0, which other devices then take for
 * another type, and rounds what lies beyond 2^53. Such numbers are read as texts behind a control character.
 */
export const ExactJson = {
  parse: (json: string): unknown =>
    JSON.parse(
      json.replace(token, (text) =>
        text.startsWith('"') || String(Number(text)) === text ? text : `"\\u0001${text}"`,
      ),
    ),

  stringify: (value: unknown): string =>
    JSON.stringify(value).replace(token, (text) => exactNumber.exec(text)?.[1] ?? text),
}

/** A number that others shall read as a real one. */
export function asDouble(value: number): number | string {
  return Number.isInteger(value) ? `\u0001${value.toFixed(1)}` : value
}

/** What a number read by `ExactJson` or made by `asDouble` is worth. */
export function numberOf(value: unknown): number {
  if (typeof value === 'number') return value
  return typeof value === 'string' && value.startsWith('\u0001') ? Number(value.slice(1)) : Number.NaN
}

// A text that breaks off counts to the end, or each quotation mark in it would be tried again.
const token = /"(?:[^"\\]|\\.)*(?:"|$)|-?\d[\d.eE+-]*/gs
const exactNumber = /^"\\u0001(-?\d[\d.eE+-]*)"$/
