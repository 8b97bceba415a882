import { integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** One line of a ranking in the statistics: a mood, place or tag, and how often it was chosen. */
export const StatisticalCountItem = record('StatisticalCountItem', {
  /** The mood or place. Empty if the line is about a tag, which is identified by `id`. */
  title: text(),
  count: integer(),
  id: text().nullable(),
})

export type StatisticalCountItem = ReturnType<typeof StatisticalCountItem.of>
