import { afterEach, expect, test, vi } from 'vitest'
import { fetchMusicMetadata } from './music_metadata.ts'

afterEach(() => vi.unstubAllGlobals())

/**
 * Replaces `fetch`. A request gets the first answer whose key appears in its address, and fails if there is none. Returns the
 * list of requested addresses.
 */
function mockFetch(answers: Readonly<Record<string, object | string>>): string[] {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (link: string) => {
    asked.push(link)
    const [, answer] = Object.entries(answers).find(([name]) => link.includes(name)) ?? []
    if (answer === undefined) throw new TypeError('fetch failed')
    if (typeof answer === 'string' && answer.startsWith('http')) {
      return new Response(null, { status: 302, headers: { location: answer } })
    }
    if (typeof answer === 'string') return new Response(answer, { headers: { 'content-type': 'text/html' } })
    return Response.json(answer)
  })
  return asked
}

const neteaseSong = {
  songs: [
    {
      name: 'Porch',
      duration: 215_999,
      artists: [{ name: 'Ada' }, {}, { name: 'Quill' }],
      album: { name: 'Night', picUrl: 'http://p1.music.126.net/a.jpg' },
    },
  ],
}

test.each<[string, string, object, object]>([
  [
    'reads a song by the id in its link',
    'https://music.163.com/#/song?id=42',
    { 'ids=[42]&id=42': neteaseSong },
    {
      title: 'Porch',
      description: 'Ada, Quill',
      album: 'Night',
      duration: 215,
      coverUrl: 'https://p1.music.126.net/a.jpg?param=300y300',
    },
  ],
  [
    'follows a short link to a song',
    'https://163cn.tv/abc',
    { '163cn': 'https://music.163.com/song/7/', 'id=7': neteaseSong },
    { title: 'Porch' },
  ],
  [
    'reads the page of a song with an unknown id',
    'https://music.163.com/song?id=1',
    {
      'api/song': { songs: [] },
      'song?id': '<meta property="og:title" content="Porch - Ada - Night"><h2>No</h2>',
    },
    { title: 'Porch', description: 'Ada' },
  ],
  [
    'finds the artist below the title',
    'https://music.163.com/song?id=1',
    { 'song?id': '<title>Porch</title><h2>Porch</h2><p>Live</p><p id="a" class="by artist-name">Ada </p>' },
    { title: 'Porch', description: 'Ada' },
  ],
  [
    'uses the heading if the title is empty',
    'https://music.163.com/song?id=1',
    { 'song?id': '<meta property="og:title" content=""><title>Porch - Ada</title><h2>Heading</h2>' },
    { title: 'Heading', description: null },
  ],
  [
    'reads a song by its media id',
    'https://y.qq.com/n/yqq/song.html?songmid=m1',
    { 'songmid=m1': { data: [{ name: 'Porch', interval: 60, singer: [], album: { mid: 'x' } }] } },
    { title: 'Porch', duration: 60, description: null, coverUrl: expect.stringContaining('M000x.jpg') },
  ],
  [
    'reads a karaoke recording',
    'https://kg.qq.com/node/play?s=1',
    {
      'kg.qq':
        '<title>Ada-Porch-K</title><div class="work_cover__container"><img src="a.png"><img src="photo_new/b"></div>',
    },
    { title: 'Porch', description: 'Ada', coverUrl: 'photo_new/b' },
  ],
  [
    'sends the token that a site requires',
    'https://www.kuwo.cn/play_detail/9',
    { 'mid=9': { data: { name: 'Porch', artist: 'Ada', duration: 61.9 } } },
    { title: 'Porch', description: 'Ada', duration: 61, faviconUrl: 'https://www.kuwo.cn/favicon.ico' },
  ],
  [
    'reads the title from the path if the page has none',
    'https://music.apple.com/gb/album/porch%20light/1',
    { apple: '<title>Apple Music</title>' },
    { title: 'porch light' },
  ],
  [
    'reads title and artist from a sentence',
    'https://music.apple.com/cn/song/x/1',
    { apple: '<meta name="og:title" content="Apple Music 上Ada的歌曲《Porch》">' },
    { title: 'Porch', description: 'Ada' },
  ],
  [
    'reads a title without an artist',
    'https://open.spotify.com/track/1',
    { oembed: { title: 'Porch', thumbnail_url: 'https://i.test/a' } },
    { title: 'Porch', description: null, coverUrl: 'https://i.test/a' },
  ],
  [
    'reads an episode and its podcast',
    'https://www.xiaoyuzhoufm.com/episode/1',
    {
      episode:
        '<meta property="og:title" content="Rain"><title>Rain - Slow Radio | 小宇宙 - 听播客，上小宇宙</title>',
    },
    { title: 'Rain', description: 'Slow Radio', album: 'Slow Radio' },
  ],
  [
    'returns only the link if the response is invalid',
    'https://y.qq.com/?songmid=1',
    { songmid: { data: 3 } },
    { title: null },
  ],
  [
    'returns only the link if the site is unreachable',
    'https://open.spotify.com/track/1',
    {},
    { title: null },
  ],
])('%s', async (_, url, answers, song) => {
  mockFetch(answers as never)
  expect(await fetchMusicMetadata(url)).toMatchObject({ url, type: 'music', ...song })
})

test('sends no request for links without song data', async () => {
  const asked = mockFetch({})
  expect(await fetchMusicMetadata('https://www.kugou.com/song/1')).toMatchObject({
    type: 'music',
    title: null,
  })
  expect(await fetchMusicMetadata('https://example.test/song')).toBeNull()
  expect(asked).toEqual([])
})

test('parses malicious pages quickly', async () => {
  const traps = [
    '<meta ',
    '<meta itemprop="name" ',
    'property="og:title" ',
    '<div class="',
    '<title>',
    '<p class="artist ',
    'song-artist>',
  ]
  const start = process.cpuUsage()
  for (const trap of traps) {
    for (const link of ['https://kg.qq.com/a', 'https://music.163.com/a', 'https://h5.kuwo.cn/bodian']) {
      mockFetch({ '': trap.repeat(2_000_000 / trap.length) })
      await fetchMusicMetadata(link)
    }
  }
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(10_000)
})
