/*
 * Gathers the figures for a span of days with several queries that share one date filter, then
 * puts them together. Entries and comments are counted apart, and `wordCount` is the sum of the
 * entries' word counts and the UTF-16 length of their comments.
 */
import type { StatisticalCountItem } from '#common/records/statistics/mood_place_or_tag_count.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { TableStore } from '#core/db/table_store.ts'

const maxMoods = 10
const maxOthers = 5

const fromPeriod = 'FROM vomo_diary_piece WHERE deleted = 0 AND date BETWEEN ? AND ?'
const ids = `SELECT id ${fromPeriod}`

/**
 * Returns statistics for the days from `first` to `last`, both included. SQLite does the counting, so that no entries need to
 * be loaded.
 */
export function periodStatistics(db: TableStore, first: CalendarDay, last: CalendarDay): PeriodStatistics {
  // Binds the two days once, so each statement must contain `fromPeriod` exactly once, directly or
  // through `ids`.
  const all = <Row>(sql: string) => db.all<Row>(sql, first, last)
  // Without GROUP BY, SQLite returns one row even for a period with no entries. `total` then gives
  // 0, where `sum` would give NULL.
  const [entries] = all<Omit<StatisticalBasic, 'commentCount' | 'tagCount'>>(
    `SELECT count(DISTINCT date) AS dayCount, count(*) AS diaryCount, total(word_count) AS wordCount,
       total(image_count) AS imageCount, count(*) FILTER (WHERE mood <> '') AS moodCount,
       count(*) FILTER (WHERE location <> '') AS locationCount, count(*) FILTER (WHERE star > 0) AS starredCount
     ${fromPeriod}`,
  )
  // A comment belongs to the period of its entry; no date of its own is looked at.
  const [comments] = all<{ count: number; words: number }>(
    `SELECT count(*) AS count, total(utf16_length(comment)) AS words FROM vomo_diary_comment
     WHERE deleted = 0 AND diary IN (${ids})`,
  )
  /**
   * Returns the most frequent moods or places of the period. Of equally frequent ones, the one that was used first comes first.
   */
  const ranking = (column: 'mood' | 'location', limit: number) =>
    all<StatisticalCountItem>(
      `SELECT ${column} AS title, count(*) AS count, NULL AS id ${fromPeriod} AND ${column} <> ''
       GROUP BY ${column} ORDER BY count(*) DESC, min(date), min(time) LIMIT ${limit}`,
    )
  // Has no LIMIT, because the number of rows is also the tag count: with eight tags in use,
  // `tagCount` is 8 while the list is cut to five.
  const tags = all<StatisticalCountItem>(
    `SELECT '' AS title, count(*) AS count, tag_id AS id
     FROM vomo_diary_piece_tag_rel AS rel JOIN vomo_diary_tag AS tag ON tag.id = tag_id
     WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag.deleted = 0 AND piece_id IN (${ids})
     GROUP BY tag_id ORDER BY count(*) DESC, min(rel.create_time)`,
  )
  return {
    basic: {
      ...(entries as NonNullable<typeof entries>),
      wordCount: (entries?.wordCount ?? 0) + (comments?.words ?? 0),
      commentCount: comments?.count ?? 0,
      tagCount: tags.length,
    },
    words: all(`SELECT date, sum(word_count) AS count ${fromPeriod} AND word_count <> 0 GROUP BY date`),
    moods: ranking('mood', maxMoods),
    locations: ranking('location', maxOthers),
    tags: tags.slice(0, maxOthers),
  }
}
