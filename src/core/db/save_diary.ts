import type { Diary } from '../../common/records/diary.ts'
import { DiaryMapper } from '../../common/records/diary_mapper.ts'
import type { DiaryTagRel } from '../../common/records/diary_tag_rel.ts'
import { diaryPiece } from '../../common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '../../common/tables/diary_piece_tag_rel.ts'
import { deleteRels } from './diary_tag_rel_dao.ts'
import { isOneOf } from './entry_conditions.ts'
import { laterThan } from './later_than.ts'
import { bringHome } from './move_diary.ts'
import { saveMedias } from './save_medias.ts'
import type { TableStore } from './table_store.ts'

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
