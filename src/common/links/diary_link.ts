/** What a link from outside can ask of the diary, by its `method`. Drives come back with others. */
const linkMethods = ['toDetail', 'openInDate', 'openInSign', 'openToAdd', 'toAddDiary', 'openApp'] as const

export type LinkMethod = (typeof linkMethods)[number]

export const isLinkMethod = (method: string | null): method is LinkMethod =>
  linkMethods.some((known) => known === method)

/** A link that opens the diary at the right place, from wherever it is followed on this device. */
export function diaryLink(method: LinkMethod, about: Readonly<Record<string, string>> = {}): string {
  const said = Object.entries({ method, ...about })
  return `/app?${said.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
