import { isWebLink } from '#common/files/is_web_link.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import { getFaviconUrl, normalizeRemoteAssetUrl, resolveUrl } from './favicon_and_image_urls.ts'

/**
 * Maximum length in characters of a text on a link card. Such texts come from a foreign web page and are stored in the entry.
 */
export const maxCardTextLength = 2000

/**
 * Returns the card for a link, made from what the linked page says about itself. Returns undefined if this data can't be read.
 */
export function linkCardFromMetadata(link: string, json: unknown): SuperLinkData | undefined {
  const found = tryParseJson(String(json))
  if (!isJsonObject(found)) return undefined
  const textAt = (key: string) => String(found[key] ?? '').slice(0, maxCardTextLength)
  const imageAt = (key: string) => resolveImage(textAt(key), link)
  const common = {
    url: link,
    title: textAt('title'),
    faviconUrl: imageAt('favicon'),
    coverUrl: imageAt('coverUrl'),
  }
  const [artist, author] = [textAt('artist'), textAt('author')]
  if (found.isMusic === true || artist !== '') {
    return SuperLinkData.of({ ...common, type: 'music', description: artist })
  }
  const description = textAt('description') || (author && S.authorPrefix + author) || null
  return SuperLinkData.of({ ...common, description, platformName: textAt('platform') })
}

/**
 * Returns the address of an image for a link card. If the linked page names no image on the web, returns the address of the
 * website's icon.
 */
export function resolveImage(address: string, page: string): string | null {
  const whole = address && resolveUrl(address, page)
  return isWebLink(whole) ? normalizeRemoteAssetUrl(whole) : getFaviconUrl(page)
}
