// Runs inside a foreign web page, in a sandboxed frame, and sends the page's title, author, cover and other data to our page.
// `config` is the `ExtractionStrategy` of the site. The foreign page can change the result, so it can't be trusted.

const postToParent = parent.postMessage.bind(parent)
/**
 * Failed parse steps leave a line here, and `post` sends the last 30 along as debug data.
 */
const trace = []
const log = (line) => trace.push(line)

/**
 * Accepts null and undefined, which become an empty string, so callers can pass on whatever a
 * lookup returned.
 */
const clean = (text) =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim()
const all = (selector) => [...document.querySelectorAll(selector)]
const firstClean = (values) => values.map(clean).find(Boolean) ?? ''

/**
 * A tag with the matching `property` wins over one with the matching `name`, wherever they stand
 * in the page. If the winner's content is empty, the other isn't tried.
 */
const meta = (name, property) => {
  const found = all('meta').find((tag) => tag.getAttribute('property') === property)
  const other = all('meta').find((tag) => tag.getAttribute('name') === name)
  return clean((found ?? other)?.getAttribute('content'))
}

/**
 * The order of the selectors is their priority. Only the first element of each is read, and one
 * without text gives way to the next selector.
 */
const textBy = (selectors) =>
  firstClean(selectors.map((selector) => document.querySelector(selector)?.textContent))

const sourceBy = (selectors) =>
  firstClean(
    selectors.map((selector) => {
      const element = document.querySelector(selector)
      return element?.getAttribute('src') || element?.src
    }),
  )

/**
 * The order of `kinds` decides, not the order in the page. The address is returned as written, so
 * it can be relative.
 */
const icon = () => {
  const kinds = ['icon', 'shortcut icon', 'apple-touch-icon']
  const link = kinds.map((rel) => document.querySelector(`link[rel="${rel}"]`)).find(Boolean)
  return clean(link?.getAttribute('href'))
}

/**
 * Compares the whole title without regard to case, so a longer title that merely contains the
 * site's name isn't generic.
 */
const isGeneric = (title) =>
  title === '' || config.genericTitleCandidates.some((known) => known.toLowerCase() === title.toLowerCase())

/** Returns the title, description, author and cover of a note, as the state object of a Xiaohongshu page contains them. */
const noteIn = (state) => {
  // Only the first entry of the map is read. It may wrap the note in `note` or be the note itself.
  const [entry] = Object.values(state?.note?.noteDetailMap ?? {})
  const note = entry?.note ?? entry
  if (!note) return undefined
  const picture = note.imageList?.[0] ?? {}
  return {
    title: clean(note.title),
    description: clean(note.desc),
    author: clean(note.user?.nickname),
    cover: clean(picture.urlDefault || picture.urlPre || picture.url),
  }
}

const noteInScripts = () => {
  const marker = 'window.__INITIAL_STATE__='
  for (const { textContent } of all('script')) {
    const at = textContent.indexOf(marker)
    if (at < 0) continue
    const text = textContent.slice(at + marker.length)
    // Cuts off code that follows the object: `{"a":1};run()` becomes `{"a":1}`. Without `};` the
    // whole rest is parsed, minus a final semicolon. Text that isn't JSON throws, which ends the
    // search and is logged by `noteOfPage`.
    const end = text.lastIndexOf('};')
    const note = noteIn(JSON.parse((end < 0 ? text : text.slice(0, end + 1)).trim().replace(/;$/, '')))
    if (note) return note
  }
  return undefined
}

const noteOfPage = () => {
  let note = {}
  try {
    note = noteIn(window.__INITIAL_STATE__) ?? {}
  } catch {
    // The site may have changed the structure of its state object. Then the note is read from the page's scripts.
  }
  // Author and cover are enough to skip parsing the scripts. Otherwise the gaps are filled field
  // by field, and values already found are kept.
  if (note.author && note.cover) return note
  try {
    const written = noteInScripts() ?? {}
    return Object.fromEntries(
      ['title', 'description', 'author', 'cover'].map((key) => [key, note[key] || written[key] || '']),
    )
  } catch {
    log('[xhs-script] parse_error')
    return note
  }
}

const ignoredLines = [
  '酷狗概念版',
  '酷狗音乐',
  '酷狗音乐，就是歌多',
  '就是歌多',
  '新用户登录领会员',
  '打开APP',
  '打开APP收听完整版',
  '扫码体验更佳',
  '活动已结束',
]
const credits = /^(词|曲|作词|作曲|编曲|制作人|监制)[：:]/
const buttonTexts = /^(评论|点赞|分享|收藏|999\+?)$/

const songOfPage = () => {
  const song = {
    title: textBy(config.titleSelectors),
    artist: textBy(config.artistSelectors),
    cover: sourceBy(config.coverSelectors),
  }
  try {
    // biome-ignore lint/performance/useDomNodeTextContent: only what is drawn has lines
    const lines = (document.body?.innerText ?? '')
      .split('\n')
      .map(clean)
      .filter(
        (line) => line && !ignoredLines.includes(line) && !credits.test(line) && !buttonTexts.test(line),
      )
    // Relies on the filter above: the first line left is taken as the title and the second as the
    // artist. The pattern with a hyphen therefore matters only when fewer than two lines are left,
    // as with the single line `Song - Singer`, which gives the artist `Singer`.
    song.title ||= lines[0] ?? ''
    song.artist ||= lines[1] ?? ''
    song.artist ||= lines.map((line) => /^.+?\s*-\s*(.+)$/.exec(line)?.[1]).find(Boolean) ?? ''
    song.cover ||= likeliestCover()
  } catch {
    log('[kugou-body] parse_error')
  }
  return song
}

const likeliestCover = () => {
  // A 300 px wide and high `.jpg` from `kgimg.com` scores 6 + 4 + 2 = 12, and 6 if its address
  // also contains `icon`. On a tie the earlier picture in the page wins. There is no minimum, so a
  // lone logo is still returned.
  const score = ({ src, naturalWidth, naturalHeight }) =>
    (/(?:imge|imgessl|singerimg)\.kugou\.com|kgimg\.com/i.test(src) ? 6 : 0) +
    (/\.(?:jpe?g|webp)(?:\?|$)|stdmusic/i.test(src) ? 4 : 0) -
    (/qr|logo|btn_|icon|gift|comment|badge/i.test(src) ? 6 : 0) +
    (naturalWidth >= 120 && naturalHeight >= 120 ? 2 : 0)
  const [best] = [...document.images]
    .filter(({ src }) => src && !src.startsWith('data:'))
    .sort((a, b) => score(b) - score(a))
  return best?.src ?? ''
}

/**
 * Returns the text of the first link to a profile, which is the author's name. Skips links for actions such as following or
 * commenting.
 */
const profileName = (...keywords) =>
  all('a[href]')
    .filter((anchor) => keywords.some((keyword) => anchor.getAttribute('href').includes(keyword)))
    .map((anchor) => clean(anchor.textContent))
    .find(
      (text) => text && !/关注|粉丝|微博|赞|评论|转发|首页|热搜/.test(text) && !/^\d+[.万亿]?$/.test(text),
    ) ?? ''

/**
 * The parsed document is separate from the page and doesn't run scripts, so markup in the text is
 * reduced to its words.
 */
const plainText = (markup) => clean(new DOMParser().parseFromString(markup, 'text/html').body.textContent)

const collect = () => {
  // For other sites these stay empty objects, whose missing fields let the fallbacks below go on
  // to the next source.
  const note = config.id === 'xiaohongshu' ? noteOfPage() : {}
  const song = config.id === 'kugou-share' ? songOfPage() : {}
  const profile = ['a[href*="/user/profile/"] .username', '.author-wrapper a[href*="/user/profile/"]']
  const artist = textBy(config.artistSelectors)
  let title = firstClean([
    note.title,
    textBy(config.titleSelectors),
    meta('title', 'og:title'),
    document.title,
    song.title,
  ])
  const description =
    note.description || textBy(config.descriptionSelectors) || meta('description', 'og:description')
  let author =
    note.author ||
    textBy(config.authorSelectors) ||
    textBy(profile) ||
    meta('author', 'article:author') ||
    meta('author', 'og:article:author') ||
    meta('author', 'author')
  if (config.id === 'weibo') {
    author ||= profileName('/u/', 'weibo.com/u/')
    // Replaces a title that only names the site, such as `微博`, with the text of the post.
    if (isGeneric(title) && description) title = description
  }
  if (config.id === 'xiaohongshu') title = title.replace(/\s*-\s*小红书$/, '')
  // `document.title` comes before the song's title in the list above, so a page title that only
  // names the site has to be replaced here.
  if (config.id === 'kugou-share' && isGeneric(title)) title = song.title || title
  const cover =
    note.cover ||
    sourceBy(config.coverSelectors) ||
    meta('image', 'og:image') ||
    meta('twitter:image', 'twitter:image') ||
    song.cover
  return {
    title,
    description,
    favicon: icon(),
    coverUrl: cover ?? '',
    artist: (artist && plainText(artist)) || (song.artist ?? ''),
    author,
    platform: config.platform,
    isMusic: config.isMusic,
  }
}

const post = (found, reason, attempt) => {
  const debug = {
    reason,
    attempt,
    pollingEnabled: config.enablePolling,
    maxAttempts: config.maxAttempts,
    trace: trace.slice(-30),
  }
  // The target `*` delivers the message whatever the origin of the parent is. The data goes as one
  // JSON string, which the receiver has to parse.
  postToParent(JSON.stringify({ ...found, debug }), '*')
}

/**
 * A Xiaohongshu note needs an author to be ready, while a description will do for other sites. A
 * generic title means not ready in any case.
 */
const isReady = ({ title, author, description }) =>
  !isGeneric(title) && !!(author || (config.id !== 'xiaohongshu' && description))

const start = () => {
  if (!config.enablePolling) return post(collect(), 'single_shot', 1)
  let attempt = 0
  // The first attempt comes one interval after the start. With 12 attempts every 500 ms, Weibo is
  // given up after about 6 seconds, and what was found by then is still sent.
  const timer = setInterval(() => {
    const found = collect()
    attempt++
    if (!isReady(found) && attempt < config.maxAttempts) return
    clearInterval(timer)
    post(found, isReady(found) ? 'polling_ready' : 'polling_timeout', attempt)
  }, config.pollIntervalMs)
}

/**
 * Two timers call `startOnce`, and this flag keeps the later one from collecting and posting a
 * second time.
 */
let hasStarted = false
const startOnce = () => {
  if (!hasStarted) start()
  hasStarted = true
}
// The scripts of the foreign page need a moment to fill it with content. A page that never finishes loading is read after
// `longestMs`.
addEventListener('DOMContentLoaded', () => setTimeout(startOnce, config.settleMs))
setTimeout(startOnce, config.longestMs)
