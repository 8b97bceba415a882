/*
 * Reads the title, description and icon out of a page's HTML for a link card. The result starts as
 * the bare link, and fields are added only once the page was fetched with status 200, decoded and
 * parsed. Every earlier way out returns that bare link, so callers needn't handle errors.
 */
import type { CheerioAPI } from 'cheerio'
import { getBrandFaviconUrl, isValidUrl } from '#common/links/favicon_and_image_urls.ts'
import { maxCardTextLength, resolveImage } from '#common/links/link_card_from_metadata.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { browserHeaders, decodeAsUtf8, fetchWebPage } from './fetch_web_page.ts'

const headers = {
  ...browserHeaders,
  'User-Agent': 'Mozilla/5.0',
  'Accept-Encoding': 'gzip, deflate, br',
  'Upgrade-Insecure-Requests': '1',
}

const timeout = 10_000

/** Returns the title, description and icon of a page. If the page can't be read, the result contains only the link. */
export async function fetchMetadata(link: string): Promise<SuperLinkData> {
  const onlyLink = SuperLinkData.of({ url: link })
  if (!isValidUrl(link)) return onlyLink
  try {
    const answer = await fetchWebPage(link, { headers, timeout })
    if (answer.status !== 200) return onlyLink
    // Loaded only when there is a page to parse, so links that fail earlier don't pay for it.
    const { load } = await import('cheerio')
    const page = load(decodeAsUtf8(answer))
    return { ...onlyLink, ...readDescription(page), faviconUrl: findIcon(page, link) }
  } catch {
    return onlyLink
  }
}

function readDescription(page: CheerioAPI): Pick<SuperLinkData, 'title' | 'description'> {
  const content = (selector: string) => page(selector).first().attr('content')
  // Takes the first text that is neither missing nor empty. With '' in og:title and ' A ' in
  // twitter:title, the result is 'A'. Trimming comes before cutting, so blanks at the start don't
  // use up the length.
  const first = (texts: readonly (string | undefined)[]) =>
    texts
      .find((text) => !!text)
      ?.trim()
      .slice(0, maxCardTextLength) ?? null
  return {
    title: first([
      content('meta[property="og:title"]'),
      content('meta[name="twitter:title"]'),
      page('title').first().text(),
    ]),
    description: first([
      content('meta[property="og:description"]'),
      content('meta[name="twitter:description"]'),
      content('meta[name="description"]'),
    ]),
  }
}

function findIcon(page: CheerioAPI, link: string): string | null {
  // A known brand icon wins over whatever the page declares.
  const brand = getBrandFaviconUrl(link)
  if (brand) return brand
  // Pages declare icons in several ways. Only the first one that is found is used, even if its address is missing.
  const kinds = ['icon', 'shortcut icon', 'apple-touch-icon'].map((rel) => page(`link[rel="${rel}"]`).first())
  // The order of `kinds` decides, not the order in the page: an 'icon' further down still beats an
  // 'apple-touch-icon' above it.
  const address = kinds.find((element) => element.length > 0)?.attr('href') ?? ''
  // An overlong address is treated like a missing one rather than cut, because a shortened address
  // would lead elsewhere.
  return resolveImage(address.length > maxCardTextLength ? '' : address.trim(), link)
}
