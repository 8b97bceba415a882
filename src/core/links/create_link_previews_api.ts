/*
 * Gives the callers of link previews one object for music data, page metadata, foreign pages,
 * pictures and cover colours. Services are taken from the locator inside each call, so building
 * the object needs none of them yet. A link whose site needs a frame gets null from `fetchMusic`,
 * without a request for music data.
 */
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { fetchMusicMetadata } from '#core/music/music_metadata.ts'
import { Thumbnails } from '#core/pictures/thumbnails.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { dominantCoverColor } from './dominant_cover_color.ts'
import { needsFrame } from './extraction/strategies.ts'
import { fetchMetadata } from './link_metadata.ts'
import type { LinkPreviewsApi } from './link_previews_api.ts'
import { SandboxedPageServer } from './sandboxed_page_server.ts'
import { downloadPictureToFolder } from './web_pictures.ts'

export function createLinkPreviewsApi(locator: ServiceLocator): LinkPreviewsApi {
  return {
    fetchMusic: async (link) => (needsFrame(link) ? null : fetchMusicMetadata(link)),
    openForeignPage: (link) => locator.get(SandboxedPageServer).open(link),
    fetchMetadata,
    // Returns no file: the call only waits until the thumbnail for this box has been asked for and
    // delivered.
    async cachePicture(link, box) {
      const thumbnails = locator.get(Thumbnails)
      await thumbnails.fileFor(await thumbnails.fileOfWebPicture(link), box)
    },
    downloadPicture: async (link) =>
      downloadPictureToFolder(link, await locator.get(PathHelper).localTemporaryDir()),
    coverColor: dominantCoverColor,
  }
}
