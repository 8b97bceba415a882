import { mergeBodies } from '#common/body/concurrent_edits/merge_bodies.ts'
import { wordCountOf } from '#common/body/word_count_and_searchable_text.ts'
import { applyChangedValues } from '#common/editing/merge_save_result.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper, DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { readMedias } from '#core/db/media/read_medias.ts'
import { saveMedias } from '#core/db/media/save_medias.ts'
import { markNeverShared } from '#core/db/merge/last_shared_texts.ts'
import { newId } from '#core/db/new_id.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { saveTagLinks } from '#core/db/tags/save_tag_links.ts'
import { countMediasAndComments } from './count_medias_and_comments.ts'
import { setDeletionState } from './set_deletion_state.ts'

/** See `DiaryPieceDao.saveDiary`. */
export function saveDiary(db: TableStore, diary: Diary, opened: Diary | null): Diary {
  return db.transaction(() => {
    const id = diary.id || newId()
    // Whether the app has removed the entry's text long after the entry was deleted (`purge_deleted_text.ts`). A merge would
    // take the missing text for a change by the user.
    const isPurged = db.get(
      "SELECT 1 FROM vomo_diary_piece WHERE id = ? AND deleted_time > 0 AND event = ''",
      id,
    )
    // The entry may have been deleted while it was open in the editor. Saving restores the entry, with the photos, comments and
    // tags that were deleted with it.
    setDeletionState(db, id, 'home', now())
    const stored = db.row(diaryPiece, 'WHERE id = ?', id)
    const updateTime = nextUpdateTime(db, stored?.updateTime)
    const medias = saveMedias(
      db,
      { diary: id, comment: null },
      diary.medias,
      opened?.medias ?? [],
      updateTime,
    )
    const rels = saveTagLinks(db, id, diary.rels, opened?.rels ?? [])
    const written = stored && opened && !isPurged ? mergeStoredChanges(diary, opened, stored) : diary
    const saved: Diary = {
      ...written,
      id,
      updateTime,
      medias,
      rels,
      deleted: false,
      deletedTime: 0 as Instant,
      wordCount: wordCountOf(written.event),
      ...countMediasAndComments(db, id),
    }
    db.upsert(diaryPiece, DiaryMapper.toData(saved))
    if (!stored) markNeverShared(db, id)
    const others = readMedias(db, 'diary', [saved]).filter(
      ({ path }) => !medias.some((own) => own.path === path),
    )
    return { ...saved, medias: [...medias, ...others] }
  })
}

/**
 * Merges changes that a sync or another window has saved since the entry was opened. Where both sides changed the same field,
 * the editor's value wins; texts are merged.
 */
function mergeStoredChanges(diary: Diary, opened: Diary, stored: DiaryPieceData): Diary {
  const { medias, comments, rels, initEditTagId, ...storedValues } = DiaryPieceDataMapper.toModel(stored)
  return {
    ...applyChangedValues({ ...diary, ...storedValues }, opened, diary),
    event: mergeBodies(opened.event, diary.event, storedValues.event),
  }
}
