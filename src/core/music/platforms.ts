import { getDomain, normalizeRemoteAssetUrl } from '#common/links/favicon_and_image_urls.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { findMetaByAttribute, findMetaByName, findTitle, firstMatch, splitTitle } from './html_tags.ts'
import {
  asJsonObject,
  firstObjectIn,
  hosts,
  integerOrNull,
  joinArtistNames,
  loadJson,
  loadPageText,
  resolveShortLink,
  textOrNull,
} from './music_requests.ts'

/** Data that a music site provides about a song. The link card leaves out what is missing. */
type Song = Partial<Omit<SuperLinkData, 'url' | 'type'>>
export type ReadSong = (link: string) => Promise<Song>

const iconOf = (host: string) => `https://${host}/favicon.ico`
const site = (host: string) => ({ Referer: `https://${host}/` })

export const netease: ReadSong = async (link) => {
  const idOf = (text: string) => firstMatch(text, /song[/?]id[=/](\d+)/, /song\/(\d+)/, /id=(\d+)/)
  const known = idOf(link)
  const page = (!known && link.includes(hosts.neteaseShort) && (await resolveShortLink(link))) || link
  const id = known ?? idOf(page)
  const api = `https://${hosts.netease}/api/song/detail/?ids=[${id}]&id=${id}`
  const song =
    id &&
    (await loadJson(api, site(hosts.netease))
      .then(neteaseSong)
      .catch(() => undefined))
  return { ...(song || neteasePage(await loadPageText(page))), faviconUrl: iconOf(hosts.netease) }
}

function neteaseSong({ songs }: Readonly<Record<string, unknown>>): Song {
  const song = firstObjectIn(songs)
  const album = asJsonObject(song.album ?? {})
  const cover = textOrNull(album.picUrl)
  return {
    title: textOrNull(song.name),
    duration: Math.trunc((integerOrNull(song.duration) ?? 0) / 1000),
    description: joinArtistNames(song.artists),
    album: textOrNull(album.name),
    coverUrl: cover === null ? null : normalizeRemoteAssetUrl(`${cover}?param=300y300`),
  }
}

function neteasePage(page: string): Song {
  const named = findMetaByName(page, 'og:title') ?? findTitle(page) ?? ''
  const [title, artist] = named.includes(' - ') ? splitTitle(named) : []
  const written = [
    [...page.matchAll(/<p([^<>]{0,999})>([^<]+)<\/p>/g)].find(([, tag = '']) =>
      /class="[^"]*artist/.test(tag),
    )?.[2],
    firstMatch(page, /song-artist[^>]{0,400}>([^<]{1,999})</),
  ].map((artist) => artist?.trim())
  return {
    title: title || firstMatch(page, /<h2[^>]{0,400}>([^<]{1,999})<\/h2>/)?.trim() || null,
    description: artist || written.find(Boolean) || null,
    coverUrl: normalizeRemoteAssetUrl(findMetaByName(page, 'og:image')),
  }
}

export const qqMusic: ReadSong = async (link) => {
  const midOf = (address: string | null) =>
    address && URL.canParse(address) ? new URL(address).searchParams.get('songmid') : null
  const mid = midOf(link) || midOf(await resolveShortLink(link))
  if (!mid) return {}
  const query = new URLSearchParams({ songmid: mid, platform: 'yqq', format: 'json' })
  const api = `https://${hosts.qqMusicApi}/v8/fcg-bin/fcg_play_single_song.fcg?${query}`
  const song = firstObjectIn((await loadJson(api, site(hosts.qqMusic))).data)
  const album = asJsonObject(song.album ?? {})
  const cover = textOrNull(album.mid)
  return {
    title: textOrNull(song.name),
    duration: integerOrNull(song.interval),
    description: joinArtistNames(song.singer),
    album: textOrNull(album.name),
    coverUrl: cover && `https://${hosts.qqMusicImages}/music/photo_new/T002R300x300M000${cover}.jpg`,
  }
}

/** Kugou gives no data about its songs to other programs. Only its pages of karaoke recordings can be read. */
export const kugou: ReadSong = async (link) => {
  if (!getDomain(link).toLowerCase().includes(hosts.karaoke)) return {}
  const page = await loadPageText(link)
  // The title of a karaoke page is "Artist - song - the rest".
  const [, artist = '', song = ''] =
    /<title>([^<-]+)-([^<-]+|[^<]+)/i.exec(page)?.map((part) => part.trim()) ?? []
  const cover =
    findMetaByAttribute(page, 'itemprop', 'image') || findMetaByAttribute(page, 'property', 'og:image')
  return {
    title:
      findMetaByAttribute(page, 'itemprop', 'name') ||
      findMetaByAttribute(page, 'property', 'og:title') ||
      song ||
      null,
    description: artist || null,
    coverUrl: normalizeRemoteAssetUrl(cover || karaokeCover(page)),
  }
}

function karaokeCover(page: string): string | null {
  const at = page.indexOf('work_cover__container')
  const [box = ''] = at < 0 ? [] : page.slice(at, at + 20_000).split(/<\/div>/i)
  const pictures = [...box.matchAll(/<img[^>]{0,400}src=["']([^"']+)["']/gi)].map(([, address = '']) =>
    address.trim(),
  )
  const isCover = (address: string) =>
    /photo_new/i.test(address) || address.toLowerCase().includes(`${hosts.qqMusicImages}/music/`)
  const inData = (key: string) =>
    firstMatch(page, new RegExp(`"${key}"\\s{0,9}:\\s{0,9}"([^"]+)"`, 'i'))?.trim()
  return pictures.find(isCover) || pictures.find(Boolean) || inData('cover') || inData('fb_cover') || null
}

export const kuwo: ReadSong = async (link) => {
  if (link.includes('bodian')) {
    return { ...bodianPage(await loadPageText(link)), faviconUrl: iconOf(`www.${hosts.kuwo}`) }
  }
  const id = firstMatch(link, /play_detail\/(\d+)/, /mid=(\d+)/, /musicId=(\d+)/, /\/(\d+)\.htm/)
  if (!id) return {}
  // Kuwo requires the same token in the cookie and in the header `csrf`, but accepts any value.
  const token = 'CALVORI'
  const headers = { ...site(`www.${hosts.kuwo}`), Cookie: `kw_token=${token}`, csrf: token }
  const api = `https://www.${hosts.kuwo}/api/www/music/musicInfo?mid=${id}`
  const song = asJsonObject((await loadJson(api, headers)).data)
  return {
    title: textOrNull(song.name),
    description: textOrNull(song.artist),
    album: textOrNull(song.album),
    coverUrl: normalizeRemoteAssetUrl(textOrNull(song.pic)),
    duration: integerOrNull(song.duration),
  }
}

function bodianPage(page: string): Song {
  const title = firstMatch(page, /class="song-title"[^>]{0,400}>([^<]{1,999})</)?.trim()
  const artist = firstMatch(page, /class="song-artist"[^>]{0,400}>([^<]{1,999})</)?.trim()
  const cover = firstMatch(
    page,
    /class="song-cover"[^>]{0,400}src="([^"]+)"/,
    /src="([^"]+)"[^>]{0,400}class="song-cover"/,
  )
  const [named, by] = splitTitle(findMetaByName(page, 'og:title') ?? findTitle(page) ?? '')
  return {
    title: title || named || null,
    description: artist || (!title && by) || null,
    coverUrl: normalizeRemoteAssetUrl(cover) ?? normalizeRemoteAssetUrl(findMetaByName(page, 'og:image')),
  }
}

export const appleMusic: ReadSong = async (link) => {
  const page = await loadPageText(link)
  const [, by, song] = /Apple Music 上(.+?)的歌曲《(.+?)》/.exec(findMetaByName(page, 'og:title') ?? '') ?? []
  const named = (findTitle(page) ?? '')
    .replace(/^[^\w\u4e00-\u9fa5]+/, '')
    .replace(/\s{0,9}[-–]\s{0,9}Apple Music\s*$/i, '')
    .trim()
  const [, title, artist] = /(.+?)\s{0,9}[-–]\s{0,9}由(.+?)演唱/.exec(named) ?? []
  return {
    title: (song ?? title)?.trim() || nameInApplePath(link),
    description: (by ?? artist)?.trim() || null,
    coverUrl: normalizeRemoteAssetUrl(findMetaByName(page, 'og:image')),
  }
}

function nameInApplePath(link: string): string | null {
  try {
    const [, kind = '', name] = new URL(link).pathname.split('/').filter(Boolean)
    return ['album', 'song'].includes(kind) && name ? decodeURIComponent(name) : null
  } catch {
    return null
  }
}

export const spotify: ReadSong = async (link) => {
  const api = `https://${hosts.spotifyPlayer}/oembed?url=${encodeURIComponent(link)}`
  const answer = await loadJson(api)
  const title = textOrNull(answer.title) ?? ''
  const [song, artist] = splitTitle(title)
  return {
    title: (title.includes(' - ') ? song : title) || null,
    description: artist ?? null,
    coverUrl: normalizeRemoteAssetUrl(textOrNull(answer.thumbnail_url)),
  }
}

export const xiaoyuzhou: ReadSong = async (link) => {
  const page = await loadPageText(link)
  const title = findMetaByName(page, 'og:title')
  const named = findTitle(page) ?? ''
  const [head, tail] = [`${title} - `, ' | 小宇宙 - 听播客，上小宇宙']
  const isNamed = title !== null && named.startsWith(head) && named.endsWith(tail)
  const podcast = isNamed ? named.slice(head.length, -tail.length).trim() : null
  return {
    title,
    description: podcast,
    album: podcast,
    coverUrl: normalizeRemoteAssetUrl(findMetaByName(page, 'og:image')),
    faviconUrl: iconOf(`www.${hosts.xiaoyuzhou}`),
  }
}
