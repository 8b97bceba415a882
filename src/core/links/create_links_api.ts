import { PathHelper } from '#core/files/path_helper.ts'
import type { Locator } from '#core/locator.ts'
import { fetchMusic } from '#core/music/music_metadata.ts'
import { coverColor } from './cover_color.ts'
import { needsFrame } from './extraction/strategies.ts'
import { ForeignPages } from './foreign_pages.ts'
import { fetchMetadata } from './link_metadata.ts'
import type { LinksApi } from './links_api.ts'
import { downloadPicture } from './web_pictures.ts'

export function createLinksApi(locator: Locator): LinksApi {
  return {
    fetchMusic: async (link) => (needsFrame(link) ? null : fetchMusic(link)),
    openForeignPage: (link) => locator.get(ForeignPages).open(link),
    fetchMetadata,
    downloadPicture: async (link) => downloadPicture(link, await locator.get(PathHelper).localTemporaryDir()),
    coverColor,
  }
}
