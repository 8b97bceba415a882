/** Values of `method` in links that open the app. Cloud drives use other values when they send the user back. */
const linkMethods = ['toDetail', 'openInDate', 'openInSign', 'openToAdd', 'toAddDiary', 'openApp'] as const

export type LinkMethod = (typeof linkMethods)[number]

export const isLinkMethod = (method: string | null): method is LinkMethod =>
  linkMethods.some((known) => known === method)

/** Returns a link that opens the app at the right place, from any program on this device. */
export function diaryLink(method: LinkMethod, details: Readonly<Record<string, string>> = {}): string {
  const parameters = Object.entries({ method, ...details })
  return `/app?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
