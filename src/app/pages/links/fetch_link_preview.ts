import { core } from '#app/bridge/core.ts'
import { parseLinkPreview } from '#common/links/parse_link_preview.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { readPageInFrame } from './read_page_in_frame.ts'

/**
 * Finds out what a link leads to: a song by what its place says of it, any other page by its own word, and in the end by
 * what stands in it. There is always a card, if only with the link.
 */
export async function fetchLinkPreview(link: string, room: HTMLElement): Promise<SuperLinkData> {
  const song = await core.links.fetchMusic(link)
  if (song) return song
  const address = await core.links.openForeignPage(link)
  const said = address === null ? undefined : await readPageInFrame(address, room)
  return parseLinkPreview(link, said) ?? core.links.fetchMetadata(link)
}
