import { S } from '#common/texts/s.ts'
import { brandIcons, linkHosts } from './link_hosts.ts'

/** Up to a blank, a Chinese character or sign, or the @ of a name that follows; one that begins a part is of the link. */
const inSentence = /https?:\/\/(?:[^\s\u4e00-\u9fa5\u3000-\u303f\uff00-\uffef@]|(?<=\/)@)+/i
const wellFormed = /^https?:\/\/(?:[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?\.)+[a-z]{2,}(?::\d+)?(?:\/?|[/?]\S+)$/i

const { neteaseImages, kugou, kugouImages, kuwo, kuwoCom } = linkHosts.music
/** Their pictures come by https too, whatever they say. */
const securePictures = [neteaseImages, kugou, kugouImages, kuwo, kuwoCom]

const parsedUrl = (link: string) => (URL.canParse(link) ? new URL(link) : undefined)

export const LinkText = {
  /** What is wrong with a link, in the person's words; undefined when nothing is. */
  complaint(link: string): string | undefined {
    if (link === '') return S.pleaseInputLinkAddress
    if (!LinkText.isValidUrl(link)) return S.pleaseInputValidLinkAddress
    return wellFormed.test(link) ? undefined : S.pleaseInputCorrectLinkFormat
  },

  /** The link itself, or the first one in a sentence that somebody has shared. */
  linkIn(text: string): string | undefined {
    const whole = text.trim()
    if (!/[\u4e00-\u9fa5]/.test(whole) && LinkText.complaint(whole) === undefined) return whole
    return inSentence.exec(text)?.[0]
  },

  isValidUrl: (link: string): boolean => !!parsedUrl(link)?.hostname,

  getDomain: (link: string): string => parsedUrl(link)?.hostname ?? link,

  /** The usual place of a site's icon. */
  getFaviconUrl(link: string): string | null {
    const url = parsedUrl(link)
    return url ? LinkText.normalizeRemoteAssetUrl(`${url.protocol}//${url.hostname}/favicon.ico`) : null
  },

  getBrandFaviconUrl(link: string): string | null {
    const host = parsedUrl(link)?.hostname ?? ''
    const brand = brandIcons.find(([known]) => host === known || host.endsWith(`.${known}`))
    return brand ? `https://${brand[1]}/favicon.ico` : null
  },

  /** Makes the address of a picture one that a page can show. */
  normalizeRemoteAssetUrl(address: string | null | undefined): string | null {
    const text = address?.trim().replaceAll('{size}', '400')
    if (!text) return null
    const { protocol, hostname } = parsedUrl(text) ?? {}
    const isSecure = protocol === 'http:' && securePictures.some((host) => hostname?.endsWith(host))
    // Written back by the browser it would differ in more than this.
    return isSecure ? text.replace(/^http/i, 'https') : text
  },

  /** An address that a page names, as the page means it. */
  resolve(address: string, page: string): string {
    return URL.canParse(address, page) ? new URL(address, page).href : address
  },
}
