/**
 * Values of the parameter `method` in links that open the app. Links by which cloud drives send the user back to the app have
 * other values.
 */
const linkMethods = ['toDetail', 'openInDate', 'openInSign', 'openToAdd', 'toAddDiary', 'openApp'] as const

export type DeepLinkMethod = (typeof linkMethods)[number]

export const isDeepLinkMethod = (method: string | null): method is DeepLinkMethod =>
  linkMethods.some((known) => known === method)

/** Returns a link that opens the app at a certain place, such as an entry or a day. */
export function buildDeepLink(
  method: DeepLinkMethod,
  details: Readonly<Record<string, string>> = {},
): string {
  const parameters = Object.entries({ method, ...details })
  return `/app?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
