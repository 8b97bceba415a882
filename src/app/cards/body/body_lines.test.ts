import { expect, test } from 'vitest'
import { shownLines } from './body_lines.ts'

test.each([
  ['blank lines after the last word', [{ insert: 'Rain.\n\nSun.\n\n  \n\n' }], 3],
  ['nothing but blank lines', [{ insert: '\n\n\n' }], 0],
  ['a picture in the last line', [{ insert: '\n' }, { insert: { image: 'a' } }, { insert: '\n\n' }], 2],
  [
    'a thing to do without a word',
    [{ insert: 'Bread' }, { insert: '\n\n', attributes: { list: 'unchecked' } }],
    2,
  ],
])('a card ends with what there is to see: %s', (_, body, count) => {
  expect(shownLines(JSON.stringify(body))).toHaveLength(count)
})
