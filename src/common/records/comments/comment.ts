import { boolean, integer, listOf, nested, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'
import { CommentExtra } from './comment_extra.ts'

/** What the person added to an entry later. */
export const Comment = record('Comment', {
  id: text(),
  comment: text(),
  /** Paths of pictures with commas between them, as older versions kept them; now always empty. */
  image: text(),
  /** The id of the entry. */
  diary: text(),
  extra: nested(CommentExtra).default(CommentExtra.of({})),
  asDiary: boolean().default(false),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
  /** Where it records that a time capsule was buried again: for which time. 0 for every other comment. */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
})

export type Comment = ReturnType<typeof Comment.of>
