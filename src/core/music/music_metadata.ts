import { getFaviconUrl } from '#common/links/favicon_and_image_urls.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { hosts } from './music_requests.ts'
import { appleMusic, kugou, kuwo, netease, qqMusic, type ReadSong, spotify, xiaoyuzhou } from './platforms.ts'

/**
 * The supported music sites, each with the function that reads its songs. The first site whose name appears anywhere in the
 * link is used.
 */
const platforms: readonly (readonly [isNamed: (link: string) => boolean, read: ReadSong])[] = [
  [has(hosts.qqMusic), qqMusic],
  [has(hosts.netease, hosts.neteaseShort), netease],
  [(link) => has(hosts.neteaseAll)(link) && link.includes('song'), netease],
  [has(hosts.kugou, hosts.karaoke), kugou],
  [has(hosts.kuwo, hosts.kuwoCom), kuwo],
  [has(hosts.apple, hosts.itunes), appleMusic],
  [has(hosts.spotify, 'open.spotify'), spotify],
  [has(hosts.xiaoyuzhou), xiaoyuzhou],
]

function has(...names: readonly string[]): (link: string) => boolean {
  return (link) => names.some((name) => link.includes(name))
}

/**
 * Returns what a music site tells about a song or a podcast episode. Returns null if the link leads to no such site. If the
 * site can't be read, the result contains only the link.
 */
export async function fetchMusicMetadata(link: string): Promise<SuperLinkData | null> {
  const [, read] = platforms.find(([isNamed]) => isNamed(link.toLowerCase())) ?? []
  if (!read) return null
  const onlyLink = SuperLinkData.of({ url: link, type: 'music' })
  try {
    const song = await read(link)
    if (Object.keys(song).length === 0) return onlyLink
    return { ...onlyLink, faviconUrl: getFaviconUrl(link), ...song }
  } catch {
    return onlyLink
  }
}
