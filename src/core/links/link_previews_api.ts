import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import type { Box } from '#core/pictures/thumbnails.ts'

export interface LinkPreviewsApi {
  /**
   * Returns the data of the song to which a link leads. Returns null if it leads to no song, or if its page must be read in a
   * frame.
   */
  fetchMusic(link: string): Promise<SuperLinkData | null>
  /**
   * Returns an address under which a hidden frame can load a web page once, or null if there is no such page. The page sends
   * its data as a message to the parent window.
   */
  openForeignPage(link: string): Promise<string | null>
  /**
   * Returns the title, description and icon of a web page that can be read without a frame. Never fails: if nothing can be
   * read, the result contains only the link.
   */
  fetchMetadata(link: string): Promise<SuperLinkData>
  /** Downloads and scales a picture, unless it is in the cache. The server then sends it at once. */
  cachePicture(link: string, box: Box): Promise<void>
  /** Downloads a picture, which can then be saved or shared, and returns its path. */
  downloadPicture(link: string): Promise<string>
  /** Returns a colour for a link card that fits its cover picture, as 0xAARRGGBB, or null if the picture can't be read. */
  coverColor(link: string): Promise<number | null>
}
