/*
 * Checks the character count and the searchable text of the same body together, because embeds
 * affect them differently: each counts as one character, but can add a longer text.
 */
import { expect, test } from 'vitest'
import { searchableTextOf, wordCountOf } from './word_count_and_searchable_text.ts'

/**
 * The card has no description, album or lyrics. Each still adds an empty line between title and
 * address, while the colour is left out.
 */
const link = { 'super-link': JSON.stringify({ url: 'https://a.example', title: 'Слова', primaryColor: 7 }) }
const group = { 'media-group': JSON.stringify({ mediaKeys: ['a.jpg'], mediaType: 'image' }) }

// For the media group the sum is 2 + 1 + 3, minus 1 for the last line break, which gives 5. An
// empty list gives 0, not -1.
test.each<[string, unknown, number, string]>([
  ['one line', [{ insert: 'abc\n' }], 3, 'abc\n'],
  ['an emoji, which has two characters', [{ insert: '好😀\n' }], 3, '好😀\n'],
  [
    'a word with two formats',
    [{ insert: 'Mos' }, { insert: 'cow', attributes: { bold: true } }, { insert: '\n' }],
    6,
    'Moscow\n',
  ],
  [
    'an embed, which has one character',
    [{ insert: 'a\n' }, { insert: group }, { insert: '\nb\n' }],
    5,
    'a\n\n\nb\n',
  ],
  ['a link card', [{ insert: link }, { insert: '\n' }], 1, 'Слова\n\n\n\nhttps://a.example\n'],
  ['a divider with a text', [{ insert: { divider: 'Chapter 2' } }, { insert: '\n' }], 1, '\nChapter 2\n\n'],
  ['an empty list', [], 0, ''],
])('returns length and text of %s', (_, body, count, words) => {
  const stored = JSON.stringify(body)
  expect([wordCountOf(stored), searchableTextOf(stored)]).toEqual([count, words])
})

test('counts no characters in an invalid body, but returns its text', () => {
  // The second body is valid JSON but not a list, and the last one is cut off.
  for (const body of ['plain words', '{"insert":"a"}', '[{"retain":3}]', '[{"insert":"cut o']) {
    expect([wordCountOf(body), searchableTextOf(body)]).toEqual([0, body])
  }
  expect([wordCountOf(''), searchableTextOf('')]).toEqual([0, ''])
})
