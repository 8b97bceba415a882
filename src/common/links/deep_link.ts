/** Values of `method` in links that open the app. Cloud drives use other values when they send the user back. */
const linkMethods = ['toDetail', 'openInDate', 'openInSign', 'openToAdd', 'toAddDiary', 'openApp'] as const

export type DeepLinkMethod = (typeof linkMethods)[number]

export const isDeepLinkMethod = (method: string | null): method is DeepLinkMethod =>
  linkMethods.some((known) => known === method)

/** Returns a link that opens the app at the right place, from any program on this device. */
export function buildDeepLink(
  method: DeepLinkMethod,
  details: Readonly<Record<string, string>> = {},
): string {
  const parameters = Object.entries({ method, ...details })
  return `/app?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
