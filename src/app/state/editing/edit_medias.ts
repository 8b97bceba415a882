import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { withMediaKey } from '#app/state/media/with_media_key.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { diaryEditInfoProvider } from './diary_edit_info.ts'

/** The media of the entry that is being written, in their order. */
class EditMedias extends Notifier<readonly DiaryMedia[]> {
  build(): readonly DiaryMedia[] {
    return this.ref.watch(diaryEditInfoProvider)?.medias ?? []
  }

  /** They show at once, and their files are copied meanwhile. Answers them as the entry knows them from now on. */
  addMedias(medias: readonly DiaryMedia[]): readonly DiaryMedia[] {
    if (medias.length === 0) return []
    this.#info.do({ kind: 'add media', medias: medias.map(withMediaKey) })
    return this.state.slice(-medias.length)
  }

  /** For a group within the text. They don't show until it stands there. */
  addInText(medias: readonly DiaryMedia[]): readonly DiaryMedia[] {
    return this.addMedias(medias.map(inText))
  }

  /** The same media in another order, or with other names. */
  updateMedias(medias: readonly DiaryMedia[]): void {
    this.#info.do({ kind: 'arrange media', medias })
  }

  removeImage(media: DiaryMedia): void {
    this.#info.do({ kind: 'remove media', medias: [media] })
  }

  /** Whether it came while the entry was open. */
  isNewlyAdded(media: DiaryMedia): boolean {
    return this.#info.isNewlyAdded(media)
  }

  get #info() {
    return this.ref.notifier(diaryEditInfoProvider)
  }
}

export const editMediasProvider = notifierProvider('editMediasProvider', () => new EditMedias(), {
  autoDispose: true,
})

const inText = (media: DiaryMedia) => withExtra(media, { isInDiary: true })
