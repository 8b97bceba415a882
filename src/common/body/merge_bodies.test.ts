/*
 * Checks how `mergeBodies` joins two versions made from one base. The arguments are base, local
 * and remote; where both sides insert at one position, the local text comes first. The cases cover
 * plain words, deletions, formats, separators between insertions, and photo groups.
 */
import { expect, test } from 'vitest'
import { mergeBodies } from './merge_bodies.ts'
import { QuillDocumentHelper } from './quill_document_helper.ts'

const photo = { insert: { 'media-group': '{"mediaKeys":["a.jpg"]}' } }
const body = (...operations: unknown[]) => JSON.stringify(operations)
const text = (words: string) => body({ insert: words })

// "one two" on both sides returns at once, because local and remote are equal. With "one two
// three" on one side, the shorter insertion is dropped, since the longer one begins with it and
// goes on at a word boundary.
test.each([
  ['words at both ends', 'one\n', 'zero one\n', 'one two\n', text('zero one two\n')],
  ['both at one place', 'one\n', 'one here\n', 'one there\n', text('one here there\n')],
  ['the same twice', 'one\n', 'one two\n', 'one two\n', text('one two\n')],
  ['the same, and one has gone on', 'one\n', 'one two\n', 'one two three\n', text('one two three\n')],
  [
    'what was deleted away',
    'one two three\n',
    'one three\n',
    'one two three four\n',
    text('one three four\n'),
  ],
  [
    'what was deleted away, also behind new words',
    'one two three\nfour five six\n',
    'well, so it is one two \n',
    'two three\nfour five six\n',
    text('well, so it is two \n'),
  ],
])('of a text that was written on in two places stays %s', (_, known, here, elsewhere, merged) => {
  expect(mergeBodies(text(known), text(here), text(elsewhere))).toBe(merged)
})

test('a new text that came to be in two places holds both, with pictures and formats', () => {
  const here = body({ insert: 'bold', attributes: { bold: true } }, { insert: '\n' })
  const elsewhere = body({ insert: 'lake\n' }, photo, { insert: '\n' })
  const merged = JSON.parse(mergeBodies('', here, elsewhere))
  // The order of the two texts is left open. "lake" is searched for in the JSON because it may be
  // joined with text beside it.
  expect(merged).toEqual(expect.arrayContaining([photo, { insert: 'bold', attributes: { bold: true } }]))
  expect(JSON.stringify(merged)).toContain('lake')
})

// Insertions that each fill a line are parted by a line break, others by a space, and "." follows
// a word directly. In the row with the deleted blank, "lake" and "rain" would touch, so a space
// goes between them.
test.each([
  ['two words in an empty line', '\n', 'night\n', 'good\n', 'night\ngood\n'],
  ['two words for one', 'a cat sat\n', 'a coat sat\n', 'a cart sat\n', 'a coat cart sat\n'],
  ['two sentences for one', 'the cat sat\n', 'a dog ran\n', 'my bird flew\n', 'a dog ran\nmy bird flew\n'],
  ['two ends of a line', 'on \n', 'on Monday\n', 'on Friday\n', 'on Monday Friday\n'],
  ['two lines', 'tea\n', 'tea\nnight\n', 'tea\ngood\n', 'tea\nnight\ngood\n'],
  ['the same word, and another', 'one\n', 'one two\n', 'zero one two\n', 'zero one two\n'],
  ['a sentence and its end', 'one\n', 'one two\n', 'one.\n', 'one two.\n'],
  ['a word, and a deleted blank beside it', 'sun\nrain\n', 'sun lake\nrain\n', 'rain\n', ' lake rain\n'],
  ['Chinese', '早上\n', '晚上\n', '中午\n', '晚上\n中午\n'],
])('%s', (_, known, here, elsewhere, merged) => {
  expect(mergeBodies(text(known), text(here), text(elsewhere))).toBe(text(merged))
  // When both devices receive the merged text, nothing is added again.
  expect(mergeBodies(text(here), text(merged), text(merged))).toBe(text(merged))
})

// The groups can be joined because they share "a" and the media type. Local keys come first, then
// the new remote ones: a, b and c, a give a, b, c.
test('a group that got a photo on each of two sides has both, and shows none twice', () => {
  const lake = (...mediaKeys: string[]) =>
    body({ insert: { 'media-group': JSON.stringify({ mediaKeys, mediaType: 'image' }) } }, { insert: '\n' })
  const merged = mergeBodies(lake('a'), lake('a', 'b'), lake('c', 'a'))
  expect(QuillDocumentHelper.embedImages(merged)).toEqual(['a', 'b', 'c'])
})
