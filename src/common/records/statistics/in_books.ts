interface Book {
  readonly title: string
  readonly author: string
  readonly words: number
  readonly length: string
}

/** From the shortest on. The first one needs no word before its author. */
const books: readonly Book[] = [
  { title: '小王子', author: '圣埃克苏佩里', words: 37_000, length: '3.7万字' },
  { title: '城南旧事', author: '作者：林海音', words: 83_000, length: '8.3万字' },
  { title: '活着', author: '作者：余华', words: 131_000, length: '13.1万字' },
  { title: '三体', author: '作者：刘慈欣', words: 220_000, length: '22万字' },
  { title: '围城', author: '作者：钱锺书', words: 240_000, length: '24万字' },
  { title: '白鹿原', author: '作者：陈忠实', words: 460_000, length: '46万字' },
  { title: '平凡的世界', author: '作者：路遥', words: 990_000, length: '99万字' },
  { title: '静静的顿河', author: '作者：肖洛霍夫', words: 1_610_000, length: '161万字' },
]

/**
 * How many books somebody's words would fill, a line for each book that they nearly fill. The shortest one counts from a
 * quarter on; for less there is nothing to say.
 */
export function inBooks(wordCount: number): string {
  if (wordCount < 5000) return ''
  return books
    .filter(({ words }, index) => wordCount / words >= (index === 0 ? 0.25 : 0.8))
    .map(
      ({ title, author, words, length }) =>
        `${(wordCount / words).toFixed(1)}本《${title}》(${author}；${length})\n`,
    )
    .join('')
}
