/*
 * Checks which byte sequences the reader of picked texts accepts and which make it throw.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { readPickedText } from './archived_file.ts'

// In texts this short, one invalid character besides half emojis is too many: for "caf\xe9", 1 *
// 1000 > 4.
test.each([
  ['a whole emoji', 'sea \xf0\x9f\x98\x80', true],
  ['the sign for a missing character', 'sea \xef\xbf\xbd', true],
  ['one surrogate of an emoji', 'sea \xed\xa0\xbd wind', true],
  ['the first bytes of an emoji', 'sea \xf0\x9f\x98 wind', true],
  ['Latin-1', 'caf\xe9', false],
  ['GBK', '\xc4\xe3\xba\xc3', false],
])('reads a short text with %s only if nothing else is lost', async (_, bytes, isRead) => {
  const path = join(await testFolder(), 'a.md')
  // Latin-1 writes each escape as one byte, where UTF-8 would write two.
  await writeFile(path, bytes, 'latin1')
  const text = await readPickedText(path).catch(() => undefined)
  expect(text !== undefined).toBe(isRead)
})
