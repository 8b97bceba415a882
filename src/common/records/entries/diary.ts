import { Comment } from '#common/records/comments/comment.ts'
import { boolean, integer, listOf, nested, real, text } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { DiaryExtra } from './diary_extra.ts'

/** An entry with everything that belongs to it. */
export const Diary = record('Diary', {
  /** Empty until it is saved for the first time. */
  id: text(),
  /** The body: delta operations as JSON, or the empty text. */
  event: text(),
  /** Paths of pictures with commas between them, as older versions kept them; now always empty. */
  image: text(),
  date: integer<DayMs>(),
  /** Any instant with the entry's time of day; `DiaryMapper.datetime` joins it with the day. */
  time: integer<Millis>(),
  /** An emoji, the path of one of the diary's own mood pictures, or the empty text. */
  mood: text(),
  /** The name of a `Weather`, an emoji, or the empty text. */
  weather: text(),
  /** The place as it is shown. */
  location: text(),
  extra: nested(DiaryExtra).default(DiaryExtra.of({})),
  blur: boolean(),
  /** 0 to 5 */
  star: real(),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
  wordCount: integer(),
  imageCount: integer(),
  festival: text().default(''),
  /** A time capsule: it can't be read before its time. */
  isCapsule: boolean().default(false),
  thoughtCount: integer().default(0),
  /** 0 in the recycle bin; set when the entry is removed for good. */
  deletedTime: integer<Millis>().default(0 as Millis),
  deleted: boolean().default(false),
  medias: listOf(DiaryMedia).default([]),
  comments: listOf(Comment).default([]),
  rels: listOf(DiaryTagRel).default([]),
  /** The tag from whose page a new entry was begun. */
  initEditTagId: text().default(''),
})

export type Diary = ReturnType<typeof Diary.of>

/** What changes about an entry without an editor: on its card, or as a time capsule that is buried again. */
export type DiaryChanges = Partial<Pick<Diary, 'blur' | 'event' | 'date' | 'time'>>
