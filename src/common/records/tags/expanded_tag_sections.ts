import { boolean, booleanMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Which sections of the tags drawer are expanded. */
export const TagsDrawerVisibility = record('TagsDrawerVisibility', {
  pinVisible: boolean().default(true),
  normalVisible: boolean().default(true),
  archivedVisible: boolean().default(true),
  /**
   * Whether the tags drawer shows the children of a tag, by the id of this tag. If an id is missing, the children are shown.
   */
  expandTags: booleanMap().nullable(),
})

export type TagsDrawerVisibility = ReturnType<typeof TagsDrawerVisibility.of>
