import { boolean, integer, listOf, nested, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'
import { CommentExtra } from './comment_extra.ts'

/** A comment that the user has added to an entry. */
export const Comment = record('Comment', {
  id: text(),
  comment: text(),
  /** Image paths, separated by commas, in comments from older app versions. New comments have an empty text. */
  image: text(),
  /** Id of the entry to which the comment belongs. */
  diary: text(),
  extra: nested(CommentExtra).default(CommentExtra.of({})),
  asDiary: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  /** For comments with which a time capsule was buried again: 1 for the first time, 2 for the second. Otherwise 0. */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
})

export type Comment = ReturnType<typeof Comment.of>
