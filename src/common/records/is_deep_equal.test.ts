import { expect, test } from 'vitest'
import { isDeepEqual } from './is_deep_equal.ts'

test.each([
  [{ a: [1, { b: null }] }, { a: [1, { b: null }] }, true],
  [{ a: 1 }, { a: 1, b: undefined }, false],
  [{ a: undefined }, { b: undefined }, false],
  [[1, 2], [2, 1], false],
  [[], {}, false],
  [null, {}, false],
  [{ a: new Uint8Array([1, 2]) }, { a: new Uint8Array([1, 2]) }, true],
  [{ a: new Uint8Array([1, 2]) }, { a: new Uint8Array([1, 3]) }, false],
  [{ a: new Uint8Array([1]) }, { a: null }, false],
])('compares %j and %j: %s', (a: unknown, b: unknown, expected) => {
  expect(isDeepEqual(a, b)).toBe(expected)
  expect(isDeepEqual(b, a)).toBe(expected)
})
