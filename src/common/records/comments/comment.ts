import { boolean, integer, listOf, nested, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'
import { CommentExtra } from './unknown_comment_fields.ts'

/** A comment that the user has added to an entry. */
export const Comment = record('Comment', {
  id: text(),
  comment: text(),
  /**
   * Paths of the comment's images, separated by commas. Only comments from older app versions have them here; in new comments
   * this text is empty.
   */
  image: text(),
  /** Id of the entry to which the comment belongs. */
  diary: text(),
  extra: nested(CommentExtra).default(CommentExtra.of({})),
  asDiary: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  /**
   * For a comment that was written when a time capsule was buried again: 1 for the first time, 2 for the second. 0 for all
   * other comments.
   */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
})

export type Comment = ReturnType<typeof Comment.of>
