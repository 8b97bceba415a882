/*
 * Checks the count and the searchable text that `EntryBody` derives from the same stored JSON. The
 * two are independent: an embed counts as one, however much text it yields.
 */
import { expect, test } from 'vitest'
import { EntryBody } from './entry_body.ts'

/**
 * The absent description, album and lyrics leave empty lines between title and address.
 * `primaryColor` isn't among the shown members, so it must not turn up in the text.
 */
const link = { 'super-link': JSON.stringify({ url: 'https://a.example', title: 'Слова', primaryColor: 7 }) }
const group = { 'media-group': JSON.stringify({ mediaKeys: ['a.jpg'], mediaType: 'image' }) }

// The sum starts at -1 for the last line break: the row with a group gives 2 + 1 + 3 - 1 = 5. An
// emoji such as 😀 has length 2.
test.each<[string, unknown, number, string]>([
  ['one line', [{ insert: 'abc\n' }], 3, 'abc\n'],
  ['an emoji counts as the editor counts it', [{ insert: '好😀\n' }], 3, '好😀\n'],
  [
    'a word that changes its look halfway is one word',
    [{ insert: 'Mos' }, { insert: 'cow', attributes: { bold: true } }, { insert: '\n' }],
    6,
    'Moscow\n',
  ],
  [
    'an embed is one, and its markup no words',
    [{ insert: 'a\n' }, { insert: group }, { insert: '\nb\n' }],
    5,
    'a\n\n\nb\n',
  ],
  ['a link card has words', [{ insert: link }, { insert: '\n' }], 1, 'Слова\n\n\n\nhttps://a.example\n'],
  [
    'so has a divider of one’s own',
    [{ insert: { divider: 'Chapter 2' } }, { insert: '\n' }],
    1,
    '\nChapter 2\n\n',
  ],
  ['an empty list', [], 0, ''],
])('%s', (_, body, count, words) => {
  const stored = JSON.stringify(body)
  expect([EntryBody.wordCount(stored), EntryBody.writtenText(stored)]).toEqual([count, words])
})

test('what is no body counts nothing, and its words can still be found', () => {
  for (const body of ['plain words', '{"insert":"a"}', '[{"retain":3}]', '[{"insert":"cut o']) {
    expect([EntryBody.wordCount(body), EntryBody.writtenText(body)]).toEqual([0, body])
  }
  expect([EntryBody.wordCount(''), EntryBody.writtenText('')]).toEqual([0, ''])
})
