import { randomInt } from 'node:crypto'
import type { ImageDiary } from '#common/records/widgets/widget_data.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { isPhoto } from '#core/db/media/media_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hasTag, inJsonArray, isOnSameDateBeforeYear, type SqlCondition } from './entry_conditions.ts'
import type { DiaryPieceDao } from './entry_dao_api.ts'
import { queryDiaries } from './query_diaries.ts'
import { sealedCapsuleIds } from './sealed_capsule_ids.ts'

/**
 * Returns a random seed for selecting entries. The same seed selects the same entries as long as they exist. SQLite's random()
 * takes no seed.
 */
export const randomSeed = (): number => randomInt(1, 2 ** 31 - 1)
/**
 * SQL for a pseudo-random order of entries by row id. The two prime moduli give each entry the same chance, even if there are
 * only a few.
 */
const byRandomSeed = '(rowid + 1000003) * ? % 2147483647 % 65521'

/**
 * Selects random entries for home screen widgets, which other people can see: blurred entries and sealed time capsules are left
 * out. SQLite picks the ids first, so that at most seven entries are read.
 */
export function createWidgetQueries(db: TableStore) {
  /** The selected tags count only if some entry has one of them. Otherwise the widget may show every entry. */
  function isShown(tagIds: readonly string[], showSelectedTag: boolean): SqlCondition {
    const [isTagged, ...values] = hasTag(tagIds)
    if (!db.get(`SELECT 1 FROM vomo_diary_piece WHERE ${isTagged}`, ...values)) return ['true']
    return [showSelectedTag ? isTagged : `NOT ${isTagged}`, ...values]
  }

  return {
    queryWidgetDiary(tagIds, showSelectedTag, seed = randomSeed()) {
      const [condition, ...values] = isShown(tagIds, showSelectedTag)
      return queryDiaries(
        db,
        `WHERE id IN (
          SELECT id FROM vomo_diary_piece WHERE deleted = 0 AND blur = 0 AND id NOT ${inJsonArray} AND ${condition}
          ORDER BY ${byRandomSeed} LIMIT 7)
        ORDER BY ${byRandomSeed}`,
        JSON.stringify(sealedCapsuleIds(db)),
        ...values,
        seed,
        seed,
      )
    },

    getThisDayThatYear(date, tagIds = [], showSelectedTag = true) {
      const [isOfThatDay, ...day] = isOnSameDateBeforeYear(date, CalendarDay.year(date))
      const [condition, ...values] = isShown(tagIds, showSelectedTag)
      return queryDiaries(db, `WHERE deleted = 0 AND ${isOfThatDay} AND ${condition}`, ...day, ...values)
    },

    queryWidgetImage: (seed = randomSeed()) =>
      // MATERIALIZED keeps the random order, so that SQLite looks for photos only until it has found an entry with one.
      db.all<ImageDiary>(
        `WITH shuffled AS MATERIALIZED (
          SELECT id FROM vomo_diary_piece
          WHERE deleted = 0 AND blur = 0 AND image_count > 0 AND date <= ? AND id NOT ${inJsonArray}
          ORDER BY ${byRandomSeed})
        SELECT diary AS id, date AS datetime, path AS image FROM diary_media JOIN vomo_diary_piece ON id = diary
        WHERE diary = (
          SELECT id FROM shuffled WHERE EXISTS (
            SELECT 1 FROM diary_media WHERE diary = id AND deleted = 0 AND ${isPhoto})
          LIMIT 1)
        AND diary_media.deleted = 0 AND ${isPhoto}
        ORDER BY position LIMIT 1`,
        TimeHelper.getUtcDate(),
        JSON.stringify(sealedCapsuleIds(db)),
        seed,
      ),
  } satisfies Partial<DiaryPieceDao>
}
