/**
 * These read raw pages by patterns, since many of them are no whole documents. Nothing within a tag is longer than this:
 * without an end, a hostile page could keep the core at work for hours.
 */
const rest = '[^>]{0,999}?'

const first = (page: string, ...patterns: readonly (string | RegExp)[]): string | null => {
  for (const pattern of patterns) {
    const found = new RegExp(pattern).exec(page)?.[1]
    if (found !== undefined) return found
  }
  return null
}

export const PageTools = {
  first,

  /** An empty text counts as found. */
  meta: (page: string, name: string): string | null =>
    first(
      page,
      `property="${name}"${rest}content="([^"]{0,999})"`,
      `content="([^"]{0,999})"${rest}property="${name}"`,
      `name="${name}"${rest}content="([^"]{0,999})"`,
    ),

  title: (page: string): string | null => first(page, /<title>([^<]{1,999})<\/title>/),

  /** Split at the first dash with blanks around it. */
  parts: (title: string): readonly string[] => title.split(' - ').map((part) => part.trim()),
}

/** What a meta tag says that another of its attributes names: `tagValue(page, 'itemprop', 'image')`. */
export function tagValue(page: string, attribute: string, value: string): string {
  const isNamed = new RegExp(`${attribute}=["']${value}["']`, 'i')
  for (const [tag] of page.matchAll(/<meta\s[^<>]{0,4000}>/gi)) {
    const content = isNamed.test(tag) && /content=["']([^"']+)["']/i.exec(tag)?.[1]?.trim()
    if (content) return content
  }
  return ''
}
