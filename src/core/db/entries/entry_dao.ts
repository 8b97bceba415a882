/*
 * Gathers the reads and changes of entries into one object that is bound to a single table store.
 * Most methods only pass the store and their arguments on to a function of their own module, while
 * the short queries are written here. Simple reads go through `liveDiaries`, which shuts out
 * deleted entries. Two of the changes also receive the finished object itself, so they work
 * through the same methods as other callers.
 */
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { calendarInfo } from '#core/db/calendar/calendar_info.ts'
import { sharedCalendarDays, sharedCalendarMoods } from '#core/db/calendar/calendar_picture_days.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { deleteFilesOfEntries } from '#core/db/media/delete_files_of_entries.ts'
import { createSearchQueries } from '#core/db/search/search_queries.ts'
import { periodStatistics } from '#core/db/statistics/period_statistics.ts'
import { queryStatisticalBasic } from '#core/db/statistics/query_statistical_basic.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { deleteEmptiedEntry } from './delete_emptied_entry.ts'
import { inJsonArray } from './entry_conditions.ts'
import type { DiaryPieceDao } from './entry_dao_api.ts'
import { firstDiaryDay, latestDayOfTag } from './first_diary_day.ts'
import { fixWordCountAndImageCount } from './fix_counts.ts'
import { getChangedOutlines, getOutlines } from './outlines.ts'
import { pickRandomEntries } from './pick_random_entries.ts'
import { queryDiaries } from './query_diaries.ts'
import { reburyTimeCapsule } from './rebury_time_capsule.ts'
import { saveDiary } from './save_diary.ts'
import { setDeletionState } from './set_deletion_state.ts'
import { setPlaceOfEntries } from './set_place_of_entries.ts'
import { updateEntryColumns } from './update_entry_columns.ts'
import { createWidgetQueries } from './widget_queries.ts'

export function createEntryDao(db: TableStore): DiaryPieceDao {
  // The condition becomes part of the SQL text, so values belong in `values`, in the order of
  // their placeholders. It follows an `AND`, so a condition with `OR` needs its own parentheses.
  // As it ends the statement, it may also carry an `ORDER BY`.
  const liveDiaries = (condition: string, ...values: SqlValue[]) =>
    queryDiaries(db, `WHERE deleted = 0 AND ${condition}`, ...values)

  const dao: DiaryPieceDao = {
    queryDiaryById: (id) => liveDiaries('id = ?', id)[0] ?? null,
    queryDiariesByIds: (ids) => liveDiaries(`id ${inJsonArray}`, JSON.stringify(ids)),
    getDiaries: () => liveDiaries('true ORDER BY date'),
    queryDiariesByDate: (day) => liveDiaries('date = ? ORDER BY time', day),
    getOutlines: (query) => getOutlines(db, query),
    getChangedOutlines: (ids, query) => getChangedOutlines(db, ids, query),

    ...createSearchQueries(db),
    // A `deleted_time` of 0 tells entries in the bin from those deleted for good. Moving an entry
    // into the bin sets its update time, which therefore gives the order of deletion.
    queryAllDeletedDiary: () =>
      db
        .rows(diaryPiece, 'WHERE deleted = 1 AND deleted_time = 0 ORDER BY update_time DESC')
        .map(DiaryPieceDataMapper.toModel),
    queryDeletedDiariesByIds: (ids) =>
      queryDiaries(db, `WHERE deleted = 1 AND id ${inJsonArray}`, JSON.stringify(ids)),

    getSharedDays: (query) => sharedCalendarDays(db, query),
    getSharedMoods: (query) => sharedCalendarMoods(db, query),
    // Both days are included. Entries without a mood are skipped, and a mood that several entries
    // share is returned once for each of them.
    getMoods: (first, last) =>
      db
        .all<{ mood: string }>(
          `SELECT mood FROM vomo_diary_piece
           WHERE deleted = 0 AND mood <> '' AND date BETWEEN ? AND ? ORDER BY date, time`,
          first,
          last,
        )
        .map(({ mood }) => mood),
    getFirstDiaryDay: () => firstDiaryDay(db) ?? TimeHelper.defaultMinDate,
    getLatestDayOfTag: (tagId) => latestDayOfTag(db, tagId),
    getCalendarInfo: (query = {}) => calendarInfo(db, query),
    queryStatisticalBasic: () => queryStatisticalBasic(db),
    getPeriodStatistics: (first, last) => periodStatistics(db, first, last),
    // `[123]` stands for exactly one of these characters, so an id such as `calvorin_diary_4` or
    // `calvorin_diary_12` would be counted.
    getUserDiariesCountForOnboarding: () =>
      db.all("SELECT id FROM vomo_diary_piece WHERE deleted = 0 AND id NOT GLOB 'calvorin_diary_[123]'")
        .length,
    dealReview: (config) => pickRandomEntries(db, config),
    ...createWidgetQueries(db),

    saveDiary: (diary, opened) => saveDiary(db, diary, opened),
    changeDiary: (id, changes, readText = null) => updateEntryColumns(db, id, changes, readText),
    // `dao` is read only when the method is called, and by then the object has been assigned.
    reburyCapsule: (id, day, comment) => reburyTimeCapsule(db, dao, { id, ...day }, comment),
    updateDiaryPieceLocation: (ids, place, time) => setPlaceOfEntries(db, ids, place, time),
    // An entry in the recycle bin must keep its update time. By this time, the photos and comments that were deleted with the
    // entry are found when it is restored (`set_deletion_state.ts`).
    updateDiaryPieceMood: (ids, mood, updateTime) =>
      db.update(diaryPiece, { mood, updateTime }, `deleted = 0 AND id ${inJsonArray}`, JSON.stringify(ids)),
    markDiariesDeleted: (ids, deleted, time) =>
      db.transaction(() => {
        for (const id of ids) setDeletionState(db, id, deleted ? 'bin' : 'home', time)
      }),
    deleteDiariesForGood(ids, time, unsaved = []) {
      // The filter also does the work: it tries to delete each entry and keeps the ids for which
      // this succeeded. If that fails for `b` among `a`, `b` and `c`, `gone` is `a` and `c`, and
      // the method returns 2.
      const gone = db.transaction(() => ids.filter((id) => setDeletionState(db, id, 'gone', time)))
      // Comes after the transaction, because a rollback can't bring files back. If the transaction
      // throws, this line isn't reached and the files stay.
      deleteFilesOfEntries(db, gone, unsaved)
      return gone.length
    },
    removeEmptied: (editing, time, unsaved) => deleteEmptiedEntry(db, dao, editing, time, unsaved),
    fixWordCountAndImageCount: () => fixWordCountAndImageCount(db),
  }
  return dao
}
