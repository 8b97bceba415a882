/**
 * Pattern for the rest of an HTML tag in a regular expression. Regular expressions are used instead of a parser, because many
 * pages are no complete documents. The length is limited: otherwise a malicious page could keep the core busy for hours.
 */
const restOfTag = '[^>]{0,999}?'

/** Returns the first group of the first pattern that matches, or null if none does. */
export function firstMatch(text: string, ...patterns: readonly (string | RegExp)[]): string | null {
  for (const pattern of patterns) {
    const found = new RegExp(pattern).exec(text)?.[1]
    if (found !== undefined) return found
  }
  return null
}

/** Returns the content of the meta tag with this name, which can be empty, or null if there is none. */
export const findMetaByName = (page: string, name: string): string | null =>
  firstMatch(
    page,
    `property="${name}"${restOfTag}content="([^"]{0,999})"`,
    `content="([^"]{0,999})"${restOfTag}property="${name}"`,
    `name="${name}"${restOfTag}content="([^"]{0,999})"`,
  )

export const findTitle = (page: string): string | null => firstMatch(page, /<title>([^<]{1,999})<\/title>/)

/** Splits a page title at each dash with spaces around it. */
export const splitTitle = (title: string): readonly string[] => title.split(' - ').map((part) => part.trim())

/**
 * Returns the content of the meta tag that has this attribute with this value, for example `findMetaByAttribute(page,
 * 'itemprop', 'image')`. Returns an empty text if there is none.
 */
export function findMetaByAttribute(page: string, attribute: string, value: string): string {
  const isNamed = new RegExp(`${attribute}=["']${value}["']`, 'i')
  for (const [tag] of page.matchAll(/<meta\s[^<>]{0,4000}>/gi)) {
    const content = isNamed.test(tag) && /content=["']([^"']+)["']/i.exec(tag)?.[1]?.trim()
    if (content) return content
  }
  return ''
}
