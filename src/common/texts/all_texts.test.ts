/*
 * Checks the whole text table by rule, so a new text is covered without a test of its own. Most
 * tests go through the same `rows` and pass the key to `expect` or collect offending keys, so that
 * a failure names the text.
 */
import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { allTexts } from './all_texts.ts'
import type { TextTable } from './text_table.ts'

const rows = Object.entries(allTexts as TextTable)
/**
 * Lists each placeholder once. Plural forms such as `{0|second|seconds}` don't match, so a text
 * needs a plain `{0}` too for its argument to count.
 */
const argumentsOf = (text: string) => [...new Set(text.match(/\{\d\}/g))].sort()

/**
 * Keys of texts without Chinese characters in the Chinese version: names, abbreviations, and the few words that are the same in
 * both languages.
 */
const withoutChinese: (keyof typeof allTexts)[] = [
  'english',
  'rgbLabel',
  'syncServiceICloud',
  'syncServiceWebDav',
  'widgetPreviewWordsValue',
]

test('defines every text in exactly one file', async () => {
  const folder = new URL('table/', import.meta.url)
  const places = await Promise.all(readdirSync(folder).map((file) => import(new URL(file, folder).href)))
  // Duplicates stay in this list, whereas the spreads in `allTexts` keep one entry per key. A key
  // in two files therefore makes the lists differ, as does a file that `allTexts` leaves out.
  const keys = places.flatMap((place) => Object.values<TextTable>(place).flatMap(Object.keys))
  expect(keys.sort()).toEqual(Object.keys(allTexts).sort())
})

test('has every text in both languages with the same arguments', () => {
  for (const [key, { en, zh }] of rows) {
    expect(en.trim(), key).not.toBe('')
    expect(zh.trim(), key).not.toBe('')
    const wanted = argumentsOf(en)
    // Numbers must start at 0 without gaps: `{0}` and `{2}` would be compared with `{0}` and
    // `{1}`, and fail.
    expect(wanted, key).toEqual(['{0}', '{1}', '{2}', '{3}', '{4}'].slice(0, wanted.length))
    expect(argumentsOf(zh), key).toEqual(wanted)
  }
})

/**
 * Keys of texts with Chinese characters in the English version: an account that users search for by its name, and the number of
 * a licence.
 */
const withChinese = ['copyWeChatSubscriptionAccountsHint', 'filingNumber', 'xiaohongshuAccount']

test('has no Chinese characters in English texts', () => {
  const mixed = rows.filter(([, { en }]) => /\p{Script=Han}/u.test(en)).map(([key]) => key)
  // The lists must be equal, so an exception that no longer applies fails as well. Keep the
  // exceptions in sorted order.
  expect(mixed.sort()).toEqual(withChinese)
})

test('has a Chinese translation of every text', () => {
  const latin = rows
    .filter(([, { zh }]) => /\p{L}/u.test(zh) && !/\p{Script=Han}/u.test(zh))
    .map(([key]) => key)
  expect(latin.sort()).toEqual(withoutChinese)
})

test('has valid entry bodies for the welcome entries', () => {
  for (const language of ['en', 'zh'] as const) {
    for (const key of ['homeTipAppStory', 'homeTipAppStorySimple'] as const) {
      expect(JSON.parse(allTexts[key][language])).toEqual([
        { insert: expect.stringMatching(/[：:]\n.+ $/) },
        { insert: '\n', attributes: { blockquote: true } },
        { insert: expect.stringMatching(/\n$/) },
      ])
    }
    for (const key of [
      'homeTipLongClickDiaryCanTriggerMoreOptions',
      'homeTipTryDragDownCurrentPage',
    ] as const)
      expect(allTexts[key][language]).not.toMatch(/["\\]/)
  }
})
