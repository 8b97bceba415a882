/*
 * Collects the totals of the whole diary in one statement, which yields a single row even when
 * there are no entries. The words of comments are measured in the comment table, while the number
 * of comments is added up from the counts stored with the entries.
 */
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import type { TableStore } from '#core/db/table_store.ts'

const totals = `
  SELECT
    count(DISTINCT date) AS dayCount,
    count(*) AS diaryCount,
    total(word_count) + (SELECT total(utf16_length(comment)) FROM vomo_diary_comment WHERE deleted = 0) AS wordCount,
    (SELECT count(*) FROM vomo_diary_tag WHERE deleted = 0) AS tagCount,
    total(image_count) AS imageCount,
    count(*) FILTER (WHERE mood <> '') AS moodCount,
    count(*) FILTER (WHERE location <> '') AS locationCount,
    total(thought_count) AS commentCount,
    count(*) FILTER (WHERE star <> 0) AS starredCount
  FROM vomo_diary_piece WHERE deleted = 0`

/** Returns statistics for the whole diary. The number of words includes those of comments. */
export function queryStatisticalBasic(db: TableStore): StatisticalBasic {
  return db.get<StatisticalBasic>(totals) as StatisticalBasic
}
