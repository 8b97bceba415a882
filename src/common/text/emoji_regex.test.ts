/*
 * Checks the pattern against whole emoji and near misses.
 */
import { expect, test } from 'vitest'
import { EmojiHelper } from './emoji_regex.ts'

test.each([
  ['a family', '👨‍👩‍👧‍👦', '👨‍👩‍👧‍👦'],
  ['a keycap without its variation selector', '1\u20e3', '1\u20e3'],
  ['a flag', '🇨🇳', '🇨🇳'],
  ['the flag of Scotland', '🏴󠁧󠁢󠁳󠁣󠁴󠁿', '🏴󠁧󠁢󠁳󠁣󠁴󠁿'],
  ['a rainbow flag without its variation selector', '🏳\u200d🌈', '🏳\u200d🌈'],
  ['a skin tone', '👍🏽', '👍🏽'],
  ['only the first of two', '😀😎', '😀'],
])('matches one emoji: %s', (_, text, emoji) => {
  // The appended word shows that the match ends with the emoji.
  expect(`${text}旅行`.match(EmojiHelper.emojiRegex)).toMatchObject({ 0: emoji, index: 0 })
})

test('matches no digits, symbols or parts of emoji', () => {
  // Parts of matching sequences must fail alone: "1" without U+20E3, or half a flag.
  for (const text of ['a', '1', '#', '★', '🇨', '\u200d', '\ufe0f'])
    expect(text).not.toMatch(EmojiHelper.emojiRegex)
})
