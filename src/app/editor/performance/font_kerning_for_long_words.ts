/**
 * Matches a word of 1,000 characters without a possible line break. Chinese and Japanese text can break after every character.
 */
const longWord = /[^\s\u2e80-\uffff]{1000}/

/**
 * Returns the `font-kerning` for a text. With kerning, browsers lay out a whole word again for each line that it wraps to: a
 * word of 20,000 letters would block the page for many seconds.
 */
export const fontKerningForLongWords = (text: string): 'none' | undefined =>
  longWord.test(text) ? 'none' : undefined
