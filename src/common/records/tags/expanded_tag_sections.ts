import { boolean, booleanMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Which parts of the tags drawer are open. */
export const TagsDrawerVisibility = record('TagsDrawerVisibility', {
  pinVisible: boolean().default(true),
  normalVisible: boolean().default(true),
  archivedVisible: boolean().default(true),
  /** Whether the children of a first-level tag are shown, by its id. They are shown if the id is missing. */
  expandTags: booleanMap().nullable(),
})

export type TagsDrawerVisibility = ReturnType<typeof TagsDrawerVisibility.of>
