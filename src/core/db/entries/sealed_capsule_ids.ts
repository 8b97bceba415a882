import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { isSealedUntilItsMoment } from '#common/records/entries/is_time_capsule_sealed.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Returns the ids of time capsules that are still sealed. Code that shows entries to other people must leave these out. */
export function sealedCapsuleIds(db: TableStore): string[] {
  const time = now()
  return db
    .rows(diaryPiece, 'WHERE deleted = 0 AND is_capsule = 1 AND date >= ?', TimeHelper.getUtcDate())
    .filter((row) => isSealedUntilItsMoment(DiaryPieceDataMapper.toModel(row), time))
    .map(({ id }) => id)
}
