import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { AlbumEntry, AlbumMedia, AlbumTabType } from '#common/records/media/album_entry.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'

/** One item of the album, and the entry or comment to which it belongs. */
export interface AppMedia {
  readonly media: DiaryMedia
  readonly owner: AlbumEntry
}

/** Number of entries in the first request. It is more than the screen shows at first. */
const firstCount = 60
/** Entries per request. The core can send pictures between the requests, so none of them has to wait for long. */
const entriesPerRequest = 100

/** All items of the album, newest first. The first ones are loaded at once and the rest soon after. */
class Album extends AsyncNotifier<readonly AppMedia[]> {
  readonly #tab: AlbumTabType
  /** Number of the latest load. The result of an earlier one is ignored. */
  #latestLoad = 0

  constructor(tab: AlbumTabType) {
    super()
    this.#tab = tab
  }

  async build(): Promise<readonly AppMedia[]> {
    refreshOnChange(this.ref, [diaryMediaTable, diaryPiece, diaryComment], () => this.refresh())
    if (this.#tab === 'comment') return core.diaryMediaDao.getCommentMedias().then(itemsOf)
    const owners = await core.diaryMediaDao.getDiaryMedias(null, firstCount)
    if (owners.length > 0) setTimeout(() => void this.refresh())
    return itemsOf(owners)
  }

  async refresh(): Promise<void> {
    const load = ++this.#latestLoad
    try {
      const owners =
        this.#tab === 'comment' ? await core.diaryMediaDao.getCommentMedias() : await this.#readAll(load)
      if (load === this.#latestLoad) this.state = AsyncValue.value(itemsOf(owners))
    } catch (error) {
      if (load === this.#latestLoad) this.state = AsyncValue.error(error, this.state.value)
    }
  }

  async #readAll(load: number): Promise<readonly AlbumEntry[]> {
    const owners: AlbumEntry[] = []
    while (load === this.#latestLoad) {
      const part = await core.diaryMediaDao.getDiaryMedias(owners.at(-1)?.day ?? null, entriesPerRequest)
      if (part.length === 0) break
      owners.push(...part)
    }
    return owners
  }
}

export const albumProvider = family((tab: AlbumTabType) =>
  asyncNotifierProvider(`albumProvider ${tab}`, () => new Album(tab), { autoDispose: true }),
)

const itemsOf = (owners: readonly AlbumEntry[]): readonly AppMedia[] =>
  owners.flatMap((owner) => owner.medias.map((media) => ({ owner, media: mediaOf(media) })))

const unknownMedia = DiaryMedia.of({ name: '', path: '', mediaType: 'image' })
const unknownExtra = DiaryMediaExtra.of({})

const mediaOf = ({ width, height, ...media }: AlbumMedia): DiaryMedia => ({
  ...unknownMedia,
  ...media,
  extraInfo: { ...unknownExtra, width, height },
})
