/** Hosts of music and book websites. The app has special rules for links to them. */
export const musicAndBookHosts = {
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
