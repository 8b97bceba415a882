import { musicAndBookHosts } from './music_and_book_hosts.ts'

const { neteaseImages, kugou, kugouImages, kuwo, kuwoCom } = musicAndBookHosts.music
/** Hosts whose images are also available by HTTPS, even if the addresses of the images say HTTP. */
const hostsWithHttps = [neteaseImages, kugou, kugouImages, kuwo, kuwoCom]

/** Hosts of short links and portals whose own icons aren't useful, each with the website whose icon is shown instead. */
const brandIconSites: readonly (readonly [host: string, site: string])[] = [
  ['dpurl.cn', 'www.meituan.com'],
  ['meituan.com', 'www.meituan.com'],
  ['dianping.com', 'www.dianping.com'],
  ['t.cn', 'weibo.com'],
  ['dwz.cn', 'www.baidu.com'],
  ['url.cn', 'www.qq.com'],
  ['t.itc.cn', 'www.sohu.com'],
]

const parsedUrl = (link: string) => (URL.canParse(link) ? new URL(link) : undefined)

export const isValidUrl = (link: string): boolean => !!parsedUrl(link)?.hostname

export const getDomain = (link: string): string => parsedUrl(link)?.hostname ?? link

/** Returns the address at which a website usually has its icon. */
export function getFaviconUrl(link: string): string | null {
  const url = parsedUrl(link)
  return url ? normalizeRemoteAssetUrl(`${url.protocol}//${url.hostname}/favicon.ico`) : null
}

export function getBrandFaviconUrl(link: string): string | null {
  const host = parsedUrl(link)?.hostname ?? ''
  const brand = brandIconSites.find(([known]) => host === known || host.endsWith(`.${known}`))
  return brand ? `https://${brand[1]}/favicon.ico` : null
}

/** Changes the address of an image on the web so that a page can show the image, for example from HTTP to HTTPS. */
export function normalizeRemoteAssetUrl(address: string | null | undefined): string | null {
  const text = address?.trim().replaceAll('{size}', '400')
  if (!text) return null
  const { protocol, hostname } = parsedUrl(text) ?? {}
  const isSecure = protocol === 'http:' && hostsWithHttps.some((host) => hostname?.endsWith(host))
  // Replaces only the protocol. `URL.href` would change other parts of the address too.
  return isSecure ? text.replace(/^http/i, 'https') : text
}

/** Returns the complete form of an address that a web page contains, which may be relative to the address of the page. */
export function resolveUrl(address: string, page: string): string {
  return URL.canParse(address, page) ? new URL(address, page).href : address
}
