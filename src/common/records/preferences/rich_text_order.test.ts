/*
 * Checks that a stored button order, read and written back, has every button once.
 */
import { expect, test } from 'vitest'
import { richTextButtonIds } from './edit_button_config.ts'
import { RichTextOrder } from './rich_text_order.ts'

const usual = richTextButtonIds.map((_, position) => position)

// In "5,0", the missing 6 to 24 follow 5, and 1 to 4 follow 0.
test.each([
  ['', usual],
  ['5,0', [...usual.slice(5), 0, 1, 2, 3, 4]],
  ['24,0,5', [24, ...usual.slice(0, 24)]],
  ['3,x, 7 ,30,3', usual],
  [usual.toReversed().join(), usual.toReversed()],
])('whatever the stored order %j lacks or has too much, all buttons are there once', (stored, expected) => {
  expect(RichTextOrder.toText(RichTextOrder.fromText(stored))).toBe(expected.join())
})
