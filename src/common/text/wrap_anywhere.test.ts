/*
 * Checks the break points; a family of seven code points and an accented letter count as one
 * character each.
 */
import { expect, test } from 'vitest'
import { StringExt } from './wrap_anywhere.ts'

test('allows line breaks between characters, never inside one', () => {
  expect(StringExt.joinChar('/a日👨‍👩‍👧‍👦e\u0301')).toBe('/\u200ba\u200b日\u200b👨‍👩‍👧‍👦\u200be\u0301')
  expect(StringExt.joinChar('')).toBe('')
})
