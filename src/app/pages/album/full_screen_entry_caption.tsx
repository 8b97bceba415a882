import { core } from '#app/bridge/core.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import type { AlbumEntry } from '#common/records/media/album_entry.ts'
import { S } from '#common/texts/s.ts'
import styles from './full_screen_entry_caption.module.css'

/** Caption below an open picture of the album: the text of the picture's entry, and a button that opens the entry. */
export function FullScreenEntryCaption({ owner: { words, diaryId } }: { readonly owner: AlbumEntry }) {
  const { layer } = useLayer()
  const container = useContainer()
  const find = () =>
    container.read(deletedDiariesProvider).has(diaryId) ? null : core.diaryPieceDao.queryDiaryById(diaryId)
  const open = async () => {
    const diary = await find()
    // The user has closed the picture, or opened another page, while the entry was loading. Then the entry isn't opened.
    if (layers.layers.value.at(-1) !== layer) return
    if (diary) await container.notifier(diaryDetailProvider).initDiary(diary)
    // The user may have deleted the entry after opening it. Its pictures are gone then, so the gallery closes.
    if (!(await find())) layers.close(layer)
  }
  return (
    <div className={styles.owner}>
      {words !== '' && (
        <p dir="auto" className={styles.words}>
          {words}
        </p>
      )}
      <button type="button" className={styles.open} onClick={() => void open()}>
        {S.checkOriginDiary}
      </button>
    </div>
  )
}
