/*
 * Checks three-way merges of stored bodies: each case passes a base, the local version and the
 * remote one to `mergeBodies`, and mostly compares the result as exact JSON text. Where two
 * devices have no common version, the base is either empty or comes from `findMergeBase`. The
 * expected texts also fix the order: what the local side added comes before what the remote side
 * added at the same place.
 */
import { expect, test } from 'vitest'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { findMergeBase, mergeBodies } from './merge_bodies.ts'

/**
 * The value of the group is itself JSON text inside the body's JSON, not a nested object.
 */
const photo = { insert: { 'media-group': '{"mediaKeys":["a.jpg"]}' } }
const body = (...operations: unknown[]) => JSON.stringify(operations)
const text = (words: string) => body({ insert: words })

// Columns are the name, base, local, remote and result. In the first row, " two" was added at
// index 3 of the base, but the local "zero " moves that place by five characters, to index 8.
test.each([
  ['words added at both ends', 'one\n', 'zero one\n', 'one two\n', text('zero one two\n')],
  ['two words added at the same place', 'one\n', 'one here\n', 'one there\n', text('one here there\n')],
  ['the same word added on both', 'one\n', 'one two\n', 'one two\n', text('one two\n')],
  [
    'the same word added on both, and one more on one device',
    'one\n',
    'one two\n',
    'one two three\n',
    text('one two three\n'),
  ],
  [
    'a word deleted on one device',
    'one two three\n',
    'one three\n',
    'one two three four\n',
    text('one three four\n'),
  ],
  [
    'different words deleted on both, after new words',
    'one two three\nfour five six\n',
    'well, so it is one two \n',
    'two three\nfour five six\n',
    text('well, so it is two \n'),
  ],
])('merges texts of two devices: %s', (_, known, here, elsewhere, merged) => {
  expect(mergeBodies(text(known), text(here), text(elsewhere))).toBe(merged)
})

test('keeps both texts with photos and formats if there is no common version', () => {
  const here = body({ insert: 'bold', attributes: { bold: true } }, { insert: '\n' })
  const elsewhere = body({ insert: 'lake\n' }, photo, { insert: '\n' })
  const merged = JSON.parse(mergeBodies('', here, elsewhere))
  // `arrayContaining` ignores the order and any further operations. The word "lake" is searched
  // for in the JSON instead, since its operation may have been joined with neighbouring text.
  expect(merged).toEqual(expect.arrayContaining([photo, { insert: 'bold', attributes: { bold: true } }]))
  expect(JSON.stringify(merged)).toContain('lake')
})

// These rows hold plain texts, which the test wraps with `text`. They show what separates two
// additions at one place: a space between words, a line break between whole lines, and nothing
// before a full stop. In the row with the deleted line, " lake" survives the deletion of "sun" and
// its line break, and a space keeps it from running into "rain".
test.each([
  ['two words in an empty line', '\n', 'night\n', 'good\n', 'night\ngood\n'],
  ['two replacements of one word', 'a cat sat\n', 'a coat sat\n', 'a cart sat\n', 'a coat cart sat\n'],
  [
    'two replacements of one sentence',
    'the cat sat\n',
    'a dog ran\n',
    'my bird flew\n',
    'a dog ran\nmy bird flew\n',
  ],
  ['two ends of a line', 'on \n', 'on Monday\n', 'on Friday\n', 'on Monday Friday\n'],
  ['two added lines', 'tea\n', 'tea\nnight\n', 'tea\ngood\n', 'tea\nnight\ngood\n'],
  ['the same added word, and another one', 'one\n', 'one two\n', 'zero one two\n', 'zero one two\n'],
  ['an added word and an added full stop', 'one\n', 'one two\n', 'one.\n', 'one two.\n'],
  [
    'a word added to a line that is deleted on the other device',
    'sun\nrain\n',
    'sun lake\nrain\n',
    'rain\n',
    ' lake rain\n',
  ],
  ['two replacements of a Chinese word', '早上\n', '晚上\n', '中午\n', '晚上\n中午\n'],
])('merges %s', (_, known, here, elsewhere, merged) => {
  expect(mergeBodies(text(known), text(here), text(elsewhere))).toBe(text(merged))
  // Once both devices have the merged text, another merge adds nothing.
  expect(mergeBodies(text(here), text(merged), text(merged))).toBe(text(merged))
})

test('keeps the photos that two devices added to one group, without duplicates', () => {
  const lake = (...mediaKeys: string[]) =>
    body({ insert: { 'media-group': JSON.stringify({ mediaKeys, mediaType: 'image' }) } }, { insert: '\n' })
  // The base has only "a". The local side adds "b" after it and the remote side "c" before it, yet
  // "a" must appear once and the local order comes first.
  const merged = mergeBodies(lake('a'), lake('a', 'b'), lake('c', 'a'))
  expect(QuillDocumentHelper.embedImages(merged)).toEqual(['a', 'b', 'c'])
})

test('keeps different lines apart if there is no common version, even if they share some words', () => {
  const [one, other] = [
    text('We met at ten.\nThe heron came back to the pier\n'),
    text('We met at ten.\nMum called and told me of the new cat\n'),
  ]
  // The second lines share little more than "the". More than half of the 31 characters in the line
  // about the heron are missing from the other body, so `findMergeBase` drops that line with its
  // line break. Only the first line remains as the base, and both second lines count as added.
  expect(mergeBodies(findMergeBase(one, other), one, other)).toBe(
    text('We met at ten.\nThe heron came back to the pier\nMum called and told me of the new cat\n'),
  )
})

test('keeps a format that only one side has set if there is no common version', () => {
  const one = body({ insert: 'The heron', attributes: { bold: true } }, { insert: ' came back\n' })
  const other = text('The heron came back\n')
  // For text that both bodies share, the base takes the formats of `other`, here none. So bold
  // counts as added by `one`. With a bold base, it would count as removed by `other` and be lost.
  expect(mergeBodies(findMergeBase(one, other), one, other)).toBe(one)
})
