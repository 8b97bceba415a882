import { core } from '#app/bridge/core.ts'
import { linkCardFromMetadata } from '#common/links/link_card_from_metadata.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { readMetadataInFrame } from './read_metadata_in_frame.ts'

/**
 * Returns the data for a link's preview card. Songs are looked up at their music service. Other pages are loaded in a hidden
 * iframe and report their own metadata. If that fails, the core reads the metadata. In the worst case the card has only the
 * link.
 */
export async function fetchLinkPreview(link: string, frameContainer: HTMLElement): Promise<SuperLinkData> {
  const song = await core.links.fetchMusic(link)
  if (song) return song
  const address = await core.links.openForeignPage(link)
  const message = address === null ? undefined : await readMetadataInFrame(address, frameContainer)
  return linkCardFromMetadata(link, message) ?? core.links.fetchMetadata(link)
}
