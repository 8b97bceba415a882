import { isUtf8 } from 'node:buffer'

/** @import Database from 'better-sqlite3' */

const startOfJson = /^\[?\{"/

/**
 * Matches control characters that a text in valid JSON contains only escaped. Tabs and line breaks are left out, because
 * another program may have put them between the values.
 */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what damage leaves
const controlCharacter = /[\0-\b\v\f\x0e-\x1f]/

/**
 * Makes the SQL function `is_damaged(text)` callable. SQLite accepts any bytes as text, but the app never writes some of them:
 * a lost disk sector reads as zeros, and a flipped bit can make an entry's JSON invalid, so that the user would see the JSON
 * itself.
 * @param {Database.Database} db
 */
export function defineIsDamagedFunction(db) {
  db.function('is_damaged', { deterministic: true }, (bytes) => Number(isDamaged(Buffer.from(bytes ?? ''))))
}

/** @param {Buffer} bytes */
function isDamaged(bytes) {
  if (bytes.includes(0)) return true
  // A text that isn't JSON may contain any bytes except zeros, for example half an emoji.
  const text = bytes.toString('latin1')
  return startOfJson.test(text) && (!isUtf8(bytes) || controlCharacter.test(text))
}
