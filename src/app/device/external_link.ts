/**
 * Kinds of links that other programs may open. Links come from entries, archives and other devices, so all other kinds are
 * refused.
 */
const allowedProtocols = new Set([
  'http:',
  'https:',
  'mailto:',
  'tel:',
  'sms:',
  'market:',
  'geo:',
  'androidamap:',
  'baidumap:',
  'qqmap:',
])

/** Opens a link outside the app. An empty link does nothing. */
export function openInBrowser(link: string): void {
  if (link === '') return
  const anchor = document.createElement('a')
  anchor.href = parseAllowedLink(link)
  anchor.target = '_blank'
  anchor.rel = 'noopener noreferrer'
  anchor.click()
}

/** Returns the link as the browser understands it. The error only names the kind of link, since a link may be private. */
export function parseAllowedLink(link: string): string {
  const url = URL.canParse(link) ? new URL(link) : undefined
  if (!url || !allowedProtocols.has(url.protocol))
    throw new Error(`Could not launch ${url?.protocol ?? 'this link'}`)
  return url.href
}

/** Adds "https://" if the user has left it out. Returns undefined if no program could open the link. */
export function addMissingProtocol(typed: string): string | undefined {
  for (const link of [typed, `https://${typed}`]) {
    try {
      return parseAllowedLink(link)
    } catch {}
  }
  return undefined
}
