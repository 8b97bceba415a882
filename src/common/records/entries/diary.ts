import { Comment } from '#common/records/comments/comment.ts'
import { boolean, integer, listOf, nested, real, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { DiaryExtra } from './place_and_unknown_fields.ts'

/** An entry with its media, comments and links to tags. */
export const Diary = record('Diary', {
  /** Id of the entry. Empty until the entry is saved for the first time. */
  id: text(),
  /** Text of the entry: delta operations as JSON, or an empty string. */
  event: text(),
  /** Always empty now. Older app versions stored the paths of the entry's images here, separated by commas. */
  image: text(),
  date: integer<CalendarDay>(),
  /**
   * Time of day of the entry. It is stored as an instant whose date doesn't matter. `DiaryMapper.datetime` combines it with the
   * entry's day.
   */
  time: integer<Instant>(),
  /** Mood of the entry: an emoji, the path of one of the app's own mood images, or an empty string. */
  mood: text(),
  /** Weather of the entry: the name of a `Weather`, an emoji, or an empty string. */
  weather: text(),
  /** Place of the entry, as the user sees it. */
  location: text(),
  extra: nested(DiaryExtra).default(DiaryExtra.of({})),
  blur: boolean(),
  /** Rating of the entry, from 0 to 5 stars. */
  star: real(),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  wordCount: integer(),
  imageCount: integer(),
  festival: text().default(''),
  /** Whether the entry is a time capsule, which can't be read before its date. */
  isCapsule: boolean().default(false),
  thoughtCount: integer().default(0),
  /** Time at which the entry was deleted for good. 0 for all other entries, including those in the recycle bin. */
  deletedTime: integer<Instant>().default(0 as Instant),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
  comments: listOf(Comment).default([]),
  rels: listOf(DiaryTagRel).default([]),
  /** Id of the tag whose page the user came from when they began this entry, or an empty string. */
  initEditTagId: text().default(''),
})

export type Diary = ReturnType<typeof Diary.of>

/** Values of an entry that can be changed without the editor: on the entry's card, or when a time capsule is buried again. */
export type DiaryChanges = Partial<Pick<Diary, 'blur' | 'event' | 'date' | 'time'>>
