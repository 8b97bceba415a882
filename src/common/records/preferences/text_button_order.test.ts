/*
 * Checks that reading a stored order and writing it back gives each button once.
 */
import { expect, test } from 'vitest'
import { richTextButtonIds } from './edit_button_config.ts'
import { TextButtonOrder } from './text_button_order.ts'

const defaultOrder = richTextButtonIds.map((_, position) => position)

// "3,x, 7 ,30,3" leaves 3 and 7, and the rest fill in around them in default order.
test.each([
  ['', defaultOrder],
  ['5,0', [...defaultOrder.slice(5), 0, 1, 2, 3, 4]],
  ['24,0,5', [24, ...defaultOrder.slice(0, 24)]],
  ['3,x, 7 ,30,3', defaultOrder],
  [defaultOrder.toReversed().join(), defaultOrder.toReversed()],
])('lists every button once for the stored order %j', (stored, expected) => {
  expect(TextButtonOrder.toText(TextButtonOrder.fromText(stored))).toBe(expected.join())
})
