/** Chinese and Japanese lines may end behind every sign. */
const longWord = /[^\s\u2e80-\uffff]{1000}/

/**
 * How close the letters of a text stand to one another. A browser sets all of a word anew for each line that it goes on
 * in, since its letters belong together: a word of twenty thousand would keep the page busy for many seconds.
 */
export const kerningFor = (text: string): 'none' | undefined => (longWord.test(text) ? 'none' : undefined)
