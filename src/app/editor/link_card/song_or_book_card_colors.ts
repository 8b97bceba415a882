import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { musicAndBookHosts } from '#common/links/music_and_book_hosts.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'

const { music, books } = musicAndBookHosts

/**
 * Colours of the cards for songs, by a part of the link's address. The first match counts, and the empty name matches every
 * address.
 */
const musicColors: readonly (readonly [name: string, color: number])[] = [
  ['qq.com', 0xff31c27c],
  [music.neteaseAll, 0xffe72d2c],
  [music.kugou, 0xff2ca2f9],
  [music.kuwo, 0xffff6600],
  [music.apple, 0xfffc3c44],
  [music.spotify, 0xff1db954],
  ['', 0xff9e9e9e],
]
const bookColors: typeof musicColors = [
  [books.weread, 0xff1e90ff],
  [books.douban, 0xff319746],
  ['', 0xff607d8b],
]

/**
 * Returns the colours of a song's or book's card. They are made from the stored colour of the cover picture or, if there is
 * none, from a fixed colour for the website.
 */
export function songOrBookCardColors({ type, url, primaryColor }: SuperLinkData) {
  const siteColor =
    (type === 'music' ? musicColors : bookColors).find(([name]) => url.includes(name))?.[1] ?? 0
  const color = ColorExt.withOpacity(primaryColor ?? siteColor, 1)
  const accent = (isDark: boolean) => ColorExt.toCss(ColorHelper.accentOf(color, isDark))
  return {
    '--link': ColorExt.toCss(color),
    // Text colours need enough contrast on light and on dark paper.
    '--on-link': `light-dark(${accent(false)}, ${accent(true)})`,
  }
}
