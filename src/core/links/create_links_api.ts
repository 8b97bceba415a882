/*
 * Binds the link functions to one locator and returns them as the `LinksApi`. `SandboxedPages` and
 * `PathHelper` are looked up per call, while metadata and cover colour need no service.
 * `fetchMusic` gives null for links that must be read in a frame.
 */
import { PathHelper } from '#core/files/path_helper.ts'
import type { Locator } from '#core/locator.ts'
import { fetchMusicMetadata } from '#core/music/music_metadata.ts'
import { coverColor } from './cover_color.ts'
import { needsFrame } from './extraction/strategies.ts'
import { fetchMetadata } from './link_metadata.ts'
import type { LinksApi } from './links_api.ts'
import { SandboxedPages } from './sandboxed_pages.ts'
import { downloadPictureToFolder } from './web_pictures.ts'

export function createLinksApi(locator: Locator): LinksApi {
  return {
    fetchMusic: async (link) => (needsFrame(link) ? null : fetchMusicMetadata(link)),
    openForeignPage: (link) => locator.get(SandboxedPages).open(link),
    fetchMetadata,
    downloadPicture: async (link) =>
      downloadPictureToFolder(link, await locator.get(PathHelper).localTemporaryDir()),
    coverColor,
  }
}
