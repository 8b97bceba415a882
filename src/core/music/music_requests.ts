import { musicAndBookHosts } from '#common/links/music_and_book_hosts.ts'
import { isJsonObject } from '#common/records/json_members.ts'
import { browserHeaders, decodeAsUtf8, decodeLikeBrowser, fetchWebPage } from '#core/links/fetch_web_page.ts'

/**
 * Request headers of a phone's browser. The pages that these sites have for phones are small and contain all that is needed.
 */
const phoneHeaders = {
  'User-Agent':
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148 MicroMessenger/8.0.43(0x18002b2d) NetType/WIFI Language/zh_CN',
}
const timeout = 15_000
const shortLinkTimeout = 10_000

export const { music: hosts } = musicAndBookHosts

type Json = Readonly<Record<string, unknown>>

/** Returns the text of a page. Throws for an error status and for other encodings than UTF-8. */
export async function loadPageText(link: string): Promise<string> {
  const answer = await fetchWebPage(link, { headers: { ...phoneHeaders, ...browserHeaders }, timeout })
  if (answer.status !== 200) throw new Error(`The site responds with status ${answer.status}`)
  return decodeAsUtf8(answer)
}

export async function loadJson(
  address: string,
  headers: Readonly<Record<string, string>> = {},
): Promise<Json> {
  const pageRequest = {
    headers: { ...phoneHeaders, Accept: 'application/json', ...headers },
    timeout,
  }
  const answer = await fetchWebPage(address, pageRequest)
  if (answer.status !== 200) throw new Error(`The site responds with status ${answer.status}`)
  return asJsonObject(JSON.parse(decodeLikeBrowser(answer)))
}

/** Returns the address to which a short link leads, or null if it can't be found out. */
export async function resolveShortLink(link: string): Promise<string | null> {
  try {
    const answer = await fetchWebPage(link, {
      headers: phoneHeaders,
      timeout: shortLinkTimeout,
      followsRedirects: false,
    })
    return answer.status >= 300 && answer.status < 400 ? answer.location : null
  } catch {
    return null
  }
}

/** Returns a part of a response as a JSON object. Throws if it is anything else. */
export function asJsonObject(value: unknown): Json {
  if (!isJsonObject(value)) throw new TypeError('Not an object')
  return value
}

export const firstObjectIn = (value: unknown): Json =>
  asJsonObject(Array.isArray(value) ? value[0] : undefined)

export function textOrNull(value: unknown): string | null {
  if (value === undefined || value === null) return null
  if (typeof value !== 'string') throw new TypeError('Not a string')
  return value
}

export function integerOrNull(value: unknown): number | null {
  if (value === undefined || value === null) return null
  if (typeof value !== 'number') throw new TypeError('Not a number')
  return Math.trunc(value)
}

/** Returns the names of the artists as one text, separated by commas. Skips artists without a name. */
export function joinArtistNames(artists: unknown): string | null {
  if (!Array.isArray(artists) || artists.length === 0) return null
  return artists.flatMap((artist) => textOrNull(asJsonObject(artist).name) ?? []).join(', ')
}
