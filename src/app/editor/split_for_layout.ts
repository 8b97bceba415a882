/** Each ends behind a word, or a Chinese or Japanese sign. */
const stretch = /.{1000}[^\s\u2e80-\uffdc]*[\s\u2e80-\uffdc]?\p{M}*|.+/gsu

/**
 * A long text in parts, which are to look alike and yet be set one by one (`.stretch` of the entry's styles). The diary's
 * Chinese letters come in a hundred files, and for each line that a browser breaks it goes through all changes from one
 * to another before it: a paragraph of a hundred thousand letters would keep the page busy for many seconds.
 */
export const splitForLayout = (text: string): readonly string[] => text.match(stretch) ?? []
