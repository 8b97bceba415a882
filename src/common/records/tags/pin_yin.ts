type Library = typeof import('pinyin-pro')

const chinese = /\p{Script=Han}+/gu

let library: Library | undefined

/** Converts Chinese characters to Latin letters by their pronunciation. */
export const PinYin = {
  /**
   * Loads the pronunciation dictionary if one of the texts contains Chinese characters. The dictionary has 200 kB and takes a
   * quarter of a second on a slow phone, so nothing that is shown at the start should wait for it. Returns true if this call
   * has loaded it.
   */
  async load(texts: readonly string[]): Promise<boolean> {
    if (library || !texts.some((text) => text.search(chinese) >= 0)) return false
    library = await import('pinyin-pro')
    return true
  },

  /**
   * Replaces Chinese characters by the initials of their pronunciation: "重庆 A1" becomes "cq A1". Before the dictionary is
   * loaded, Chinese characters stay as they are.
   */
  initials: (text: string): string =>
    text.replace(chinese, (words) =>
      library ? library.pinyin(words, { pattern: 'first', toneType: 'none', separator: '' }) : words,
    ),

  /**
   * Replaces Chinese characters by their pronunciation in Latin letters, which any file name can contain: "旅行 A1" becomes
   * "lvxing A1". Characters without a known pronunciation are left out.
   */
  async spell(text: string): Promise<string> {
    const { pinyin } = await import('pinyin-pro')
    return text.replace(chinese, (words) =>
      pinyin(words, { toneType: 'none', separator: '', v: true }).replace(chinese, ''),
    )
  },
}
