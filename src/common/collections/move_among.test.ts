/*
 * Checks moves in `a-bcd` by positions that count only letters: 0 to 3 turns `abcd` into `bcda`.
 */
import { expect, test } from 'vitest'
import { moveAmong } from './move_among.ts'

test.each([
  ['to the end', 0, 3, 'b-cda'],
  ['to the front', 3, 0, 'd-abc'],
  ['over what nobody sees', 0, 1, 'b-acd'],
])('an item moves %s', (_, from, to, expected) => {
  expect(moveAmong([...'a-bcd'], (item) => item !== '-', [from, to]).join('')).toBe(expected)
})
