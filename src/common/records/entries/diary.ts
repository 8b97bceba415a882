import { Comment } from '#common/records/comments/comment.ts'
import { boolean, integer, listOf, nested, real, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { DiaryExtra } from './diary_extra.ts'

/** An entry with everything that belongs to it. */
export const Diary = record('Diary', {
  /** Id of the entry. Empty until it is saved for the first time. */
  id: text(),
  /** The text: delta operations as JSON, or an empty string. */
  event: text(),
  /** Always empty now. Older app versions stored image paths here, separated by commas. */
  image: text(),
  date: integer<CalendarDay>(),
  /** Time of the entry: an instant of which only the time of day matters. `DiaryMapper.datetime` combines it with the day. */
  time: integer<Instant>(),
  /** Mood of the entry: an emoji, the path of one of the app's own mood images, or an empty string. */
  mood: text(),
  /** Weather of the entry: the name of a `Weather`, an emoji, or an empty string. */
  weather: text(),
  /** The place as it is shown. */
  location: text(),
  extra: nested(DiaryExtra).default(DiaryExtra.of({})),
  blur: boolean(),
  /** 0 to 5 stars. */
  star: real(),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  wordCount: integer(),
  imageCount: integer(),
  festival: text().default(''),
  /** Whether this is a time capsule, which can't be read before its date. */
  isCapsule: boolean().default(false),
  thoughtCount: integer().default(0),
  /** When the entry was deleted for good. 0 for entries in the recycle bin. */
  deletedTime: integer<Instant>().default(0 as Instant),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
  comments: listOf(Comment).default([]),
  rels: listOf(DiaryTagRel).default([]),
  /** Id of the tag on whose page the user began this entry. */
  initEditTagId: text().default(''),
})

export type Diary = ReturnType<typeof Diary.of>

/** Changes that are made without the editor: on an entry's card, or when a time capsule is buried again. */
export type DiaryChanges = Partial<Pick<Diary, 'blur' | 'event' | 'date' | 'time'>>
