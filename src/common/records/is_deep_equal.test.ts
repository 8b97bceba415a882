/*
 * Checks `isDeepEqual` on pairs that are easy to confuse, comparing each pair in both directions.
 */
import { expect, test } from 'vitest'
import { isDeepEqual } from './is_deep_equal.ts'

// `{ a: undefined }` and `{ b: undefined }` have equally many keys and read as undefined under
// either key, so only the `Object.hasOwn` check tells them apart.
test.each([
  ['nested values', { a: [1, { b: null }] }, { a: [1, { b: null }] }, true],
  ['an additional undefined member', { a: 1 }, { a: 1, b: undefined }, false],
  ['different undefined members', { a: undefined }, { b: undefined }, false],
  ['the order of a list', [1, 2], [2, 1], false],
  ['an empty list and an empty object', [], {}, false],
  ['null and an empty object', null, {}, false],
  ['equal bytes', { a: new Uint8Array([1, 2]) }, { a: new Uint8Array([1, 2]) }, true],
  ['different bytes', { a: new Uint8Array([1, 2]) }, { a: new Uint8Array([1, 3]) }, false],
  ['bytes and null', { a: new Uint8Array([1]) }, { a: null }, false],
])('compares %s', (_, a: unknown, b: unknown, expected) => {
  expect(isDeepEqual(a, b)).toBe(expected)
  // Swapped because the keys, and the choice of which members count as bytes, come from the first
  // argument only.
  expect(isDeepEqual(b, a)).toBe(expected)
})
