import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { AlbumEntry, AlbumMedia, AlbumTabType } from '#common/records/media/album_entry.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'

/** One item of the album, with the entry or the comment that has it. */
export interface AppMedia {
  readonly media: DiaryMedia
  readonly owner: AlbumEntry
}

/** More than the screen shows at first. */
const firstEntries = 60
/** While the core reads so many, no picture on the screen has to wait for long. */
const nextEntries = 100

/** All that the album has, newest first. What the screen shows comes at once, and the rest soon after. */
class Album extends AsyncNotifier<readonly AppMedia[]> {
  readonly #tab: AlbumTabType
  /** Of the latest reading: an earlier one that is still under way has nothing to say any more. */
  #number = 0

  constructor(tab: AlbumTabType) {
    super()
    this.#tab = tab
  }

  async build(): Promise<readonly AppMedia[]> {
    refreshOnChange(this.ref, [diaryMediaTable, diaryPiece, diaryComment], () => this.refresh())
    if (this.#tab === 'comment') return core.diaryMediaDao.getCommentMedias().then(itemsOf)
    const owners = await core.diaryMediaDao.getDiaryMedias(null, firstEntries)
    if (owners.length > 0) setTimeout(() => void this.refresh())
    return itemsOf(owners)
  }

  async refresh(): Promise<void> {
    const number = ++this.#number
    try {
      const owners =
        this.#tab === 'comment' ? await core.diaryMediaDao.getCommentMedias() : await this.#readAll(number)
      if (number === this.#number) this.state = AsyncValue.value(itemsOf(owners))
    } catch (error) {
      if (number === this.#number) this.state = AsyncValue.error(error, this.state.value)
    }
  }

  async #readAll(number: number): Promise<readonly AlbumEntry[]> {
    const owners: AlbumEntry[] = []
    while (number === this.#number) {
      const part = await core.diaryMediaDao.getDiaryMedias(owners.at(-1)?.day ?? null, nextEntries)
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
