import { boolean, booleanMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Which parts of the tags drawer are open. */
export const TagsDrawerVisibility = record('TagsDrawerVisibility', {
  pinVisible: boolean().default(true),
  normalVisible: boolean().default(true),
  archivedVisible: boolean().default(true),
  /** By the ids of first-level tags, whether those below them show. What is not there is open. */
  expandTags: booleanMap().nullable(),
})

export type TagsDrawerVisibility = ReturnType<typeof TagsDrawerVisibility.of>
