/** Websites for which the app has special rules. */
export const linkHosts = {
  music: {
    qqMusic: 'y.qq.com',
    qqMusicApi: 'c.y.qq.com',
    qqMusicImages: 'y.gtimg.cn',
    netease: 'music.163.com',
    neteaseShort: '163cn.tv',
    neteaseAll: '163.com',
    neteaseImages: 'music.126.net',
    kugou: 'kugou.com',
    kugouImages: 'kgimg.com',
    karaoke: 'kg.qq.com',
    kuwo: 'kuwo.cn',
    kuwoCom: 'kuwo.com',
    apple: 'music.apple.com',
    itunes: 'itunes.apple.com',
    spotify: 'spotify.com',
    spotifyPlayer: 'open.spotify.com',
    xiaoyuzhou: 'xiaoyuzhoufm.com',
  },
  books: { weread: 'weread.qq.com', douban: 'douban.com', doubanBooks: 'book.douban.com' },
} as const

/** Short links and portals whose own icons aren't useful, each with the site whose icon is shown instead. */
export const brandIconSites: readonly (readonly [host: string, site: string])[] = [
  ['dpurl.cn', 'www.meituan.com'],
  ['meituan.com', 'www.meituan.com'],
  ['dianping.com', 'www.dianping.com'],
  ['t.cn', 'weibo.com'],
  ['dwz.cn', 'www.baidu.com'],
  ['url.cn', 'www.qq.com'],
  ['t.itc.cn', 'www.sohu.com'],
]
