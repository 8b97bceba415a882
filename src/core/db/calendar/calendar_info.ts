import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { hasTag, inJsonArray, type SqlCondition } from '#core/db/entries/entry_conditions.ts'
import type { CalendarQuery } from '#core/db/entries/entry_dao_api.ts'
import { hasPicture, isPhoto, thumbnailOrPhotoPath } from '#core/db/media/media_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface Entry {
  readonly id: string
  readonly date: CalendarDay
  readonly mood: string
  readonly wordCount: number
  /**
   * 1 if the entry is a time capsule that stays sealed until a later day. It is counted, but its mood and photo stay hidden.
   */
  readonly isSealed: 0 | 1
}

/** SQL for the photos that the user chose as calendar covers. */
const chosenImages = `
  SELECT date, path FROM diary_media JOIN vomo_diary_piece ON id = diary AND date = calendar_date
  WHERE diary_media.deleted = 0 AND vomo_diary_piece.deleted = 0 AND calendar_date <> 0 AND ${isPhoto}`

/**
 * SQL for the first picture of each entry. With min(), SQLite takes the other columns of a group from the row that has the
 * minimum.
 */
const firstImages = `
  SELECT diary, ${thumbnailOrPhotoPath} AS path, min(position) FROM diary_media
  WHERE deleted = 0 AND diary IS NOT NULL AND ${hasPicture}`

/**
 * Returns what the calendar shows for each day: number of entries, words, mood and picture. Loads only the columns needed for
 * this, not whole entries.
 */
export function calendarInfo(db: TableStore, { tagId = '', changed, last }: CalendarQuery): DiaryCount[] {
  const changedDays = changed && findChangedDays(db, changed)
  const isOfTag: SqlCondition = tagId ? hasTag([tagId]) : ['true']
  const [isOfDays, ...dayValues]: SqlCondition = changedDays
    ? [`date ${inJsonArray}`, JSON.stringify(changedDays)]
    : last
      ? isOfLastDays(last, isOfTag)
      : ['true']
  const [hasThisTag, ...tagValues] = isOfTag
  const entries = db.all<Entry>(
    `SELECT id, date, mood, word_count AS wordCount, is_capsule = 1 AND date > ? AS isSealed FROM vomo_diary_piece
     WHERE deleted = 0 AND ${isOfDays} AND ${hasThisTag} ORDER BY date, time`,
    TimeHelper.getUtcDate(),
    ...dayValues,
    ...tagValues,
  )
  const pictureOf = createDayPictureLookup(
    db,
    entries.filter(({ isSealed }) => !isSealed).map(({ id }) => id),
  )
  const empty = { count: 0, image: '', emoji: '', wordCount: 0 }
  const days = new Map<CalendarDay, DiaryCount>(changedDays?.map((date) => [date, { date, ...empty }]))
  for (const { id, date, mood, wordCount, isSealed } of entries) {
    const day = days.get(date) ?? { date, ...empty }
    days.set(date, {
      date,
      count: day.count + 1,
      image: day.image || pictureOf(id, date),
      emoji: day.emoji || (isSealed ? '' : mood),
      wordCount: day.wordCount + wordCount,
    })
  }
  return [...days.values()]
}

/**
 * Returns a function that gives the picture for an entry's day: the cover that the user chose for the day, or else the entry's
 * first picture.
 */
export function createDayPictureLookup(db: TableStore, entryIds: readonly string[]) {
  const isOfThese = `diary ${inJsonArray}`
  const ids = JSON.stringify(entryIds)
  const chosen = new Map(
    db
      .all<{ date: CalendarDay; path: string }>(
        `${chosenImages} AND ${isOfThese} ORDER BY time, position`,
        ids,
      )
      .map(({ date, path }) => [date, path]),
  )
  const first = new Map(
    db
      .all<{ diary: string; path: string }>(`${firstImages} AND ${isOfThese} GROUP BY diary`, ids)
      .map(({ diary, path }) => [diary, path]),
  )
  return (id: string, date: CalendarDay): string => chosen.get(date) || first.get(id) || ''
}

function isOfLastDays(
  { before, atLeast }: NonNullable<CalendarQuery['last']>,
  [hasThisTag, ...tagValues]: SqlCondition,
): SqlCondition {
  const end = before ?? Number.MAX_SAFE_INTEGER
  return [
    `date < ? AND date >= (
      SELECT min(date) FROM (
        SELECT date FROM vomo_diary_piece WHERE deleted = 0 AND date < ? AND ${hasThisTag}
        ORDER BY date DESC LIMIT ?))`,
    end,
    end,
    ...tagValues,
    atLeast,
  ]
}

/** Returns the days of the changed entries, including deleted entries, and the days from which entries were moved away. */
function findChangedDays(
  db: TableStore,
  { diaries, leftDays }: NonNullable<CalendarQuery['changed']>,
): CalendarDay[] {
  const rows = db.all<{ date: CalendarDay }>(
    `SELECT date FROM vomo_diary_piece WHERE id ${inJsonArray}`,
    JSON.stringify(diaries),
  )
  return [...new Set([...rows.map(({ date }) => date), ...leftDays])]
}
