import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { TimeCapsule } from '#common/records/entries/time_capsule.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Returns the ids of time capsules that are still sealed. Whatever shows entries to other people must leave them out. */
export function sealedCapsuleIds(db: TableStore): string[] {
  const time = now()
  return db
    .rows(diaryPiece, 'WHERE deleted = 0 AND is_capsule = 1 AND date >= ?', TimeHelper.getUtcDate())
    .filter((row) => TimeCapsule.isSealedUntilItsMoment(DiaryPieceDataMapper.toModel(row), time))
    .map(({ id }) => id)
}
