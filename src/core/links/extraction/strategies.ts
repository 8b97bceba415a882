/** Tells `collect.js` how to read a site that builds its pages with scripts. */
interface ExtractionStrategy {
  readonly id: string
  /** Name of the site, which a link card can show. */
  readonly platform: string
  readonly enablePolling: boolean
  readonly pollIntervalMs: number
  readonly maxAttempts: number
  /** Page titles that are ignored, because they contain only the name of the site. */
  readonly genericTitleCandidates: readonly string[]
  readonly titleSelectors: readonly string[]
  readonly descriptionSelectors: readonly string[]
  readonly authorSelectors: readonly string[]
  readonly artistSelectors: readonly string[]
  readonly coverSelectors: readonly string[]
  readonly isMusic: boolean
}

const generic: ExtractionStrategy = {
  id: 'generic',
  platform: '',
  enablePolling: false,
  pollIntervalMs: 400,
  maxAttempts: 1,
  genericTitleCandidates: [],
  titleSelectors: [],
  descriptionSelectors: [],
  authorSelectors: [],
  artistSelectors: [],
  coverSelectors: [],
  isMusic: false,
}

/** Returns CSS selectors for a class whose name ends differently in each version of the site. */
const kugouClass = (name: string, version: string, inner: string) => [
  `.${name}${version}${inner}`,
  `.${name}${version}`,
  `[class^="${name}"]${inner}`,
  `[class*="${name}"]${inner}`,
  `[class^="${name}"]`,
  `[class*="${name}"]`,
]

/** Sites whose pages need their scripts, with the strategy for reading them. A strategy also counts for subdomains. */
const strategies: readonly (readonly [hosts: readonly string[], ExtractionStrategy])[] = [
  [
    ['xiaohongshu.com', 'xhslink.com'],
    {
      ...generic,
      id: 'xiaohongshu',
      platform: '小红书',
      enablePolling: true,
      maxAttempts: 8,
      genericTitleCandidates: ['小红书', '小红书 - 你的生活指南', 'xiaohongshu'],
      titleSelectors: ['#detail-title', '.note-content #detail-title'],
      descriptionSelectors: ['#detail-desc .note-text', '#detail-desc'],
      authorSelectors: [
        '.author-username',
        '.reds-text.author-username',
        '.line-clamp-1.author-username',
        '.info .name .username',
        '.info a.name .username',
        'a.name .username',
        '.info .name',
        'a.name',
      ],
      coverSelectors: [
        '.swiper-slide-active img',
        '.note-slider-img img',
        '.media-container img',
        '.note-content img',
      ],
    },
  ],
  [
    ['weibo.com', 'weibo.cn'],
    {
      ...generic,
      id: 'weibo',
      platform: '微博',
      enablePolling: true,
      pollIntervalMs: 500,
      maxAttempts: 12,
      genericTitleCandidates: ['微博正文 - 微博', '微博', '新浪微博', 'sina visitor system'],
      titleSelectors: ['.m-detail-text', '.weibo-text', '[node-type="feed_list_content"]'],
      descriptionSelectors: [
        '.m-detail-text',
        '.weibo-text',
        '[class*="wbtext"]',
        '[node-type="feed_list_content"]',
      ],
      authorSelectors: [
        '.m-text-cut',
        '.m-text-box .m-text-cut',
        '.wb-item .name',
        'a[href^="//weibo.com/u/"]',
        'a[href*="weibo.com/u/"]',
        'a[href*="/u/"]',
      ],
      coverSelectors: ['article img', '.wb-item img', 'img[src*="sinaimg.cn"]'],
    },
  ],
  [
    ['douyin.com', 'iesdouyin.com'],
    {
      ...generic,
      id: 'douyin',
      platform: '抖音',
      descriptionSelectors: ['[data-e2e="video-desc"]', '.video-desc', '[class*="desc"]'],
      authorSelectors: ['[data-e2e="video-author-name"]', '.author-name', '[class*="author"]'],
    },
  ],
  [
    ['h5app.kuwo.cn'],
    {
      ...generic,
      id: 'kuwo-h5',
      platform: '酷我音乐',
      titleSelectors: ['.song-title'],
      artistSelectors: ['.song-artist'],
      coverSelectors: ['.song-cover'],
      isMusic: true,
    },
  ],
  [
    ['m.kugou.com', 'h5.kugou.com'],
    {
      ...generic,
      id: 'kugou-share',
      platform: '酷狗音乐',
      enablePolling: true,
      pollIntervalMs: 500,
      maxAttempts: 10,
      genericTitleCandidates: ['酷狗概念版', '酷狗音乐，就是歌多', '酷狗音乐'],
      titleSelectors: kugouClass('songBody_songName__', '1ed74', ' span'),
      artistSelectors: kugouClass('songBody_singer__', '2A_NP', ' span'),
      coverSelectors: [
        '.songBody_imgCover__222JL img',
        '.songBody_imgTopCover__2pyf9',
        '[class^="songBody_imgCover__"] img',
        '[class*="songBody_imgCover__"] img',
        '[class^="songBody_imgTopCover__"]',
        '[class*="songBody_imgTopCover__"]',
      ],
      isMusic: true,
    },
  ],
]

export function strategyFor(link: string): ExtractionStrategy {
  const host = URL.canParse(link) ? new URL(link).hostname : ''
  const isOf = (known: string) => host === known || host.endsWith(`.${known}`)
  return strategies.find(([hosts]) => hosts.some(isOf))?.[1] ?? generic
}

/** Whether the web page behind a link must be read in a frame, because it is empty without its scripts. */
export const needsFrame = (link: string): boolean => strategyFor(link) !== generic
