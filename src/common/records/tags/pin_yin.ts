type Library = typeof import('pinyin-pro')

const chinese = /\p{Script=Han}+/gu

let library: Library | undefined

/** How Chinese sounds in Latin letters. */
export const PinYin = {
  /**
   * Fetches the dictionary, where any of the texts needs it: 200 kB, and a quarter of a second on a slow phone. Nothing
   * that is shown at the start should wait for it. True when it was fetched just now.
   */
  async load(texts: readonly string[]): Promise<boolean> {
    if (library || !texts.some((text) => text.search(chinese) >= 0)) return false
    library = await import('pinyin-pro')
    return true
  },

  /** 重庆 A1 becomes cq A1. Until the dictionary is there, Chinese stands for itself. */
  initials: (text: string): string =>
    text.replace(chinese, (words) =>
      library ? library.pinyin(words, { pattern: 'first', toneType: 'none', separator: '' }) : words,
    ),

  /** 旅行 A1 becomes lvxing A1: letters that every file name can have. A character without a sound is left out. */
  async spell(text: string): Promise<string> {
    const { pinyin } = await import('pinyin-pro')
    return text.replace(chinese, (words) =>
      pinyin(words, { toneType: 'none', separator: '', v: true }).replace(chinese, ''),
    )
  },
}
