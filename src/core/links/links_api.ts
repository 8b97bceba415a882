import type { SuperLinkData } from '#common/records/links/super_link_data.ts'

export interface LinksApi {
  /** What is known of a song; null when the link leads to none, or its page has to be read in a frame. */
  fetchMusic(link: string): Promise<SuperLinkData | null>
  /**
   * The address under which a hidden frame can read a page of the web, once. The page says what it is about by a
   * message to whoever holds the frame. Null when there is no such page.
   */
  openForeignPage(link: string): Promise<string | null>
  /** What a page says of itself without being read in a frame. It answers for every link, in the end with the link alone. */
  fetchMetadata(link: string): Promise<SuperLinkData>
  /** Brings a picture of the web to this device, to be saved or shared, and answers its path. */
  keepPicture(link: string): Promise<string>
  /** The colour that a cover gives to its card, as 0xAARRGGBB. */
  coverColor(link: string): Promise<number | null>
}
