/*
 * Checks that the hidden `-` keeps index 1 while the visible letters change their order around it.
 */
import { expect, test } from 'vitest'
import { moveVisibleItem } from './move_visible_item.ts'

test.each([
  ['to the end', 0, 3, 'b-cda'],
  ['to the front', 3, 0, 'd-abc'],
  ['past a hidden item', 0, 1, 'b-acd'],
])('moves an item %s', (_, from, to, expected) => {
  expect(moveVisibleItem([...'a-bcd'], (item) => item !== '-', [from, to]).join('')).toBe(expected)
})
