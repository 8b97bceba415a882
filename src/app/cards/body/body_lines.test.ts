import { expect, test } from 'vitest'
import { linesWithoutBlankEnd } from './body_lines.ts'

test.each([
  ['blank lines after the last word', [{ insert: 'Rain.\n\nSun.\n\n  \n\n' }], 3],
  ['nothing but blank lines', [{ insert: '\n\n\n' }], 0],
  ['a picture in the last line', [{ insert: '\n' }, { insert: { image: 'a' } }, { insert: '\n\n' }], 2],
  [
    'a to-do item without text',
    [{ insert: 'Bread' }, { insert: '\n\n', attributes: { list: 'unchecked' } }],
    2,
  ],
])('a card ends with the last visible line: %s', (_, body, count) => {
  expect(linesWithoutBlankEnd(JSON.stringify(body))).toHaveLength(count)
})
