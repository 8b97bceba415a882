import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { ensureMediaName } from '#app/state/media/ensure_media_name.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { diaryEditInfoProvider } from './diary_edit_info.ts'

/** The media of the entry in the editor, in their order. */
class EditMedias extends Notifier<readonly DiaryMedia[]> {
  build(): readonly DiaryMedia[] {
    return this.ref.watch(diaryEditInfoProvider)?.medias ?? []
  }

  /**
   * Shows the media at once and copies their files meanwhile. Returns them as they are in the entry, which may have given them
   * new keys.
   */
  addMedias(medias: readonly DiaryMedia[]): readonly DiaryMedia[] {
    if (medias.length === 0) return []
    this.#info.apply({ kind: 'add media', medias: medias.map(ensureMediaName) })
    return this.state.slice(-medias.length)
  }

  /** Adds media for a group in the text. The entry doesn't show them until the text contains the group. */
  addInText(medias: readonly DiaryMedia[]): readonly DiaryMedia[] {
    return this.addMedias(medias.map(inText))
  }

  /** Replaces the media of the entry by the same media in another order or with other names. */
  updateMedias(medias: readonly DiaryMedia[]): void {
    this.#info.apply({ kind: 'arrange media', medias })
  }

  removeImage(media: DiaryMedia): void {
    this.#info.apply({ kind: 'remove media', medias: [media] })
  }

  get #info() {
    return this.ref.notifier(diaryEditInfoProvider)
  }
}

export const editMediasProvider = notifierProvider('editMediasProvider', () => new EditMedias(), {
  autoDispose: true,
})

const inText = (media: DiaryMedia) => withChangedExtraInfo(media, { isInDiary: true })
