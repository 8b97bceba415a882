/*
 * Shows the words of the entry that a medium belongs to, if there are any, above a button that
 * loads that entry by its id and hands it to the diary detail state.
 */
import { core } from '#app/bridge/core.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryDetailProvider } from '#app/state/detail/diary_detail.ts'
import type { AlbumOwner } from '#common/records/media/album_owner.ts'
import { S } from '#common/texts/s.ts'
import styles from './album_owner_view.module.css'

/** Says under an open picture what its entry says, and leads there. */
export function AlbumOwnerView({ owner: { words, diaryId } }: { readonly owner: AlbumOwner }) {
  const detail = useNotifier(diaryDetailProvider)
  const open = async () => {
    const diary = await core.diaryPieceDao.queryDiaryById(diaryId)
    // The query can come back without an entry, and the button then does nothing.
    if (diary) await detail.initDiary(diary)
  }
  return (
    <div className={styles.owner}>
      {words !== '' && <p className={styles.words}>{words}</p>}
      <button type="button" className={styles.open} onClick={() => void open()}>
        {S.checkOriginDiary}
      </button>
    </div>
  )
}
