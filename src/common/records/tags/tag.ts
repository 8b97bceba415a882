import { boolean, integer, listOf, text } from '#common/records/field.ts'
import { type NewRecord, type RecordFunctions, type RecordOf, record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

const fields = {
  id: text(),
  /** Name of the tag, without that of its parent. */
  tag: text(),
  parentId: text().nullable(),
  /** Name of the parent tag. Only set for child tags that are within a tree. */
  parent: text().nullable(),
  /** Level of the tag: 1, or 2 for the child of another tag. */
  level: integer(),
  /** Position among the pinned tags, the smallest first. 0 if the tag isn't pinned. */
  pinPosition: integer().default(0),
  /** Position among all tags. Tags that were created later have a larger position. */
  position: integer(),
  archived: boolean(),
  deleted: boolean(),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
}

/** A tag for entries. In a tree, tags of the first level contain their children. */
export interface Tag extends RecordOf<typeof fields> {
  readonly children: readonly Tag[]
}

export const Tag: RecordFunctions<Tag, NewRecord<typeof fields> & Partial<Pick<Tag, 'children'>>> = record(
  'Tag',
  {
    ...fields,
    children: listOf<Tag>({
      fromJson: (json, unreadable) => Tag.fromJson(json, unreadable),
      toJsonText: (tag) => Tag.toJsonText(tag),
    }).default([]),
  },
)
