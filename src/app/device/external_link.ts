/** What other programs of the device take over. Links come from entries, archives and peers: the rest stays shut. */
const openable = new Set([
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

/** Opens a link outside the diary; an empty one opens nothing. */
export function openInBrowser(link: string): void {
  if (link === '') return
  const anchor = document.createElement('a')
  anchor.href = checkedLink(link)
  anchor.target = '_blank'
  anchor.rel = 'noopener noreferrer'
  anchor.click()
}

/** The link as the browser understands it. The error names its kind only, since a link may be private. */
export function checkedLink(link: string): string {
  const url = URL.canParse(link) ? new URL(link) : undefined
  if (!url || !openable.has(url.protocol)) throw new Error(`Could not launch ${url?.protocol ?? 'this link'}`)
  return url.href
}

/** People leave out the beginning. Nothing for what no program could open. */
export function completeLink(typed: string): string | undefined {
  for (const link of [typed, `https://${typed}`]) {
    try {
      return checkedLink(link)
    } catch {}
  }
  return undefined
}
