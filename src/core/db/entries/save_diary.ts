import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { laterThan } from '#core/db/later_than.ts'
import { saveMedias } from '#core/db/media/save_medias.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { deleteRels } from '#core/db/tags/diary_tag_rel_dao.ts'
import { isOneOf } from './entry_conditions.ts'
import { bringHome } from './move_diary.ts'

/** Writes an entry with its media and tag links. `DiaryPieceDao.saveDiary` says what it does with what it replaces. */
export function saveDiary(db: TableStore, diary: Diary, opened: Diary | null): Diary {
  return db.transaction(() => {
    const updateTime = laterThan(db.row(diaryPiece, 'WHERE id = ?', diary.id))
    const owner = { diary: diary.id, comment: null }
    const medias = saveMedias(db, owner, diary.medias, opened?.medias ?? [], updateTime)
    saveRels(db, diary.rels, opened?.rels ?? [])
    const saved = { ...diary, medias, updateTime }
    const row = DiaryMapper.toData(saved)
    bringHome(db, row)
    db.upsert(diaryPiece, row)
    return saved
  })
}

function saveRels(db: TableStore, rels: readonly DiaryTagRel[], opened: readonly DiaryTagRel[]): void {
  for (const { diaryId, ...rel } of rels) {
    // Its tag may have been deleted while the entry was open, so a known link takes on its new place only.
    const isKnown = db.update(diaryPieceTagRel, { createTime: rel.createTime }, 'id = ?', rel.id) > 0
    if (!isKnown) db.insert(diaryPieceTagRel, { ...rel, pieceId: diaryId })
  }
  const kept = new Set(rels.map(({ id }) => id))
  const takenOff = opened.map(({ id }) => id).filter((id) => !kept.has(id))
  deleteRels(db, `id ${isOneOf}`, JSON.stringify(takenOff))
}
