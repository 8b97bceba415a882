import { boolean, integer, listOf, text } from '#common/records/field.ts'
import { type NewRecord, type RecordFunctions, type RecordOf, record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

const fields = {
  id: text(),
  /** Its own name, without its parent's. */
  tag: text(),
  parentId: text().nullable(),
  /** The parent's name, which only children within a tree have. */
  parent: text().nullable(),
  /** 1, or 2 for a child. */
  level: integer(),
  /** From 1 on it is pinned, the smallest first. */
  pinPosition: integer().default(0),
  /** Grows with the time of creation. */
  position: integer(),
  archived: boolean(),
  deleted: boolean(),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
}

/** What entries go by. First-level tags have their children with them where they form a tree. */
export interface Tag extends RecordOf<typeof fields> {
  readonly children: readonly Tag[]
}

export const Tag: RecordFunctions<Tag, NewRecord<typeof fields> & Partial<Pick<Tag, 'children'>>> = record(
  'Tag',
  {
    ...fields,
    children: listOf<Tag>({
      fromJson: (json, lost) => Tag.fromJson(json, lost),
      toJsonText: (tag) => Tag.toJsonText(tag),
    }).default([]),
  },
)
