/**
 * Reads and writes JSON without changing how its numbers are written. `JSON.parse` turns 18.0 into 18, which other devices then
 * read as another type, and it rounds numbers beyond 2^53. `LosslessJson.parse` returns such numbers as strings that begin with
 * \u0001.
 */
export const LosslessJson = {
  parse: (json: string): unknown =>
    JSON.parse(
      json.replace(token, (text) =>
        text.startsWith('"') || String(Number(text)) === text ? text : `"\\u0001${text}"`,
      ),
    ),

  stringify: (value: unknown): string =>
    JSON.stringify(value).replace(token, (text) => exactNumber.exec(text)?.[1] ?? text),
}

/**
 * Returns a number in a form that `LosslessJson.stringify` writes with a decimal point: 18 becomes 18.0. Other devices then
 * read it as a floating-point number.
 */
export function asDouble(value: number): number | string {
  return Number.isInteger(value) ? `\u0001${value.toFixed(1)}` : value
}

/**
 * Returns the value of a number that `LosslessJson.parse` or `asDouble` has returned, even if it is a string. Returns NaN for
 * anything else.
 */
export function numberOf(value: unknown): number {
  if (typeof value === 'number') return value
  return typeof value === 'string' && value.startsWith('\u0001') ? Number(value.slice(1)) : Number.NaN
}

// A string without a closing quotation mark matches to the end of the JSON. Otherwise the search would run to the end again for
// each quotation mark in it.
const token = /"(?:[^"\\]|\\.)*(?:"|$)|-?\d[\d.eE+-]*/gs
const exactNumber = /^"\\u0001(-?\d[\d.eE+-]*)"$/
