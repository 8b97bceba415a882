import { core } from '#app/bridge/core.ts'
import { foundCard } from '#common/links/found_card.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { readForeignPage } from './read_foreign_page.ts'

/**
 * Finds out what a link leads to: a song by what its place says of it, any other page by its own word, and in the end by
 * what stands in it. There is always a card, if only with the link.
 */
export async function lookUp(link: string, room: HTMLElement): Promise<SuperLinkData> {
  const song = await core.links.fetchMusic(link)
  if (song) return song
  const address = await core.links.openForeignPage(link)
  const said = address === null ? undefined : await readForeignPage(address, room)
  return foundCard(link, said) ?? core.links.fetchMetadata(link)
}
