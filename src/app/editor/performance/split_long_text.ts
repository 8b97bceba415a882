/**
 * Matches a part of a long text: at least 1,000 characters, up to the end of a word or a Chinese or Japanese character. The
 * last part can be shorter.
 */
const chunk = /.{1000}[^\s\u2e80-\uffdc]*[\s\u2e80-\uffdc]?\p{M}*|.+/gsu

/**
 * Splits a long text into parts that look the same but are laid out one by one (`.chunk` in `entry_text.module.css`). The
 * Chinese font is split into about a hundred files, and for each line break the browser goes through all changes of the font
 * file before it: a paragraph of 100,000 characters would block the page for many seconds.
 */
export const splitLongText = (text: string): readonly string[] => text.match(chunk) ?? []
