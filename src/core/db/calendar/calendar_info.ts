import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface Entry {
  readonly id: string
  readonly date: DayMs
  readonly mood: string
  readonly wordCount: number
}

/** The pictures that the person chose for their days. */
const chosenImages = `
  SELECT date, path FROM diary_media JOIN vomo_diary_piece ON id = diary AND date = calendar_date
  WHERE diary_media.deleted = 0 AND vomo_diary_piece.deleted = 0 AND calendar_date <> 0 AND media_type IN (0, 4)
  ORDER BY time, position`

/** Each entry's first picture. SQLite takes the other columns of a group from the row that has the minimum. */
const firstImages = `
  SELECT diary, iif(media_type = 1, thumbnail_path, path) AS path, min(position) FROM diary_media
  WHERE deleted = 0 AND diary IS NOT NULL
    AND (media_type IN (0, 4) OR media_type = 1 AND thumbnail_path IS NOT NULL)
  GROUP BY diary`

/** What the calendar shows of each day: read in three narrow statements, since it is asked for after every change. */
export function calendarInfo(db: TableStore): DiaryCount[] {
  const chosen = new Map(
    db.all<{ date: DayMs; path: string }>(chosenImages).map(({ date, path }) => [date, path]),
  )
  const first = new Map(
    db.all<{ diary: string; path: string }>(firstImages).map(({ diary, path }) => [diary, path]),
  )
  const entries = db.all<Entry>(
    'SELECT id, date, mood, word_count AS wordCount FROM vomo_diary_piece WHERE deleted = 0 ORDER BY date, time',
  )
  const days = new Map<DayMs, DiaryCount>()
  for (const { id, date, mood, wordCount } of entries) {
    const day = days.get(date)
    days.set(date, {
      date,
      count: (day?.count ?? 0) + 1,
      image: day?.image || chosen.get(date) || first.get(id) || '',
      emoji: day?.emoji || mood,
      wordCount: (day?.wordCount ?? 0) + wordCount,
    })
  }
  return [...days.values()]
}
