import { expect, test } from 'vitest'
import { highlightMatches } from './highlight_matches.ts'

const bold = { bold: true }
const photo = { insert: { image: 'a' } }

test.each([
  ['in any letter case and within other words', 'cat', 'Cats concatenate', '[Cat]s con[cat]enate'],
  ['two without a space between them', 'cat', 'catcat', '[cat][cat]'],
  ['several words, and blanks in a row', ' the  sea ', 'The sea, again', '[The] [sea], again'],
  ['a short word beside others, as a word', 'I did it', 'I did sit in it', '[I] [did] sit in [it]'],
  ['characters with a meaning in regular expressions', '(a+', 'f(a+b)', 'f[(a+]b)'],
  ['Chinese', '豆子', '一碗豆子剥完', '一碗[豆子]剥完'],
  ['nothing', ' ', 'a b', 'a b'],
])('finds %s', (_, words, text, marked) => {
  const pieces = highlightMatches([{ insert: text }], words)
  expect(pieces.map(({ insert, isFound }) => (isFound ? `[${insert}]` : insert)).join('')).toBe(marked)
})

test('a match that is half bold keeps its formats, and a photo before it keeps its position', () => {
  expect(highlightMatches([photo, { insert: 'lake' }, { insert: 'side', attributes: bold }], 'KES')).toEqual([
    photo,
    { insert: 'la', isFound: false },
    { insert: 'ke', isFound: true },
    { insert: 's', attributes: bold, isFound: true },
    { insert: 'ide', attributes: bold, isFound: false },
  ])
})
