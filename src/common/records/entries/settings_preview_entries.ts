import { Comment } from '#common/records/comments/comment.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { Diary } from './diary.ts'

/** Returns an example entry. Settings pages show it as a preview of how entries will look. */
export function previewEntry(event: string): Diary {
  const time = now()
  return Diary.of({
    id: '',
    event,
    image: '',
    mood: '😎',
    weather: '🌤',
    location: S.location,
    blur: false,
    star: 0,
    date: CalendarDay.ofInstant(time),
    time,
    wordCount: 99,
    imageCount: 0,
    createTime: 0 as Instant,
    updateTime: 0 as Instant,
  })
}

/** Returns example entries with photos and comments, for previews of entry cards. */
export function testDiaries(): readonly Diary[] {
  const body = previewEntry(S.homeTipAppStorySimple)
  return [
    { ...body, id: 'diary_1', medias: examples(3, 4, 5), comments: comments([]) },
    { ...body, medias: examples(2), comments: comments(examples(3, 4)) },
  ]
}

/** Returns photos for example entries. Their files are generated when the app is built. */
const examples = (...numbers: number[]) =>
  numbers.map((number) =>
    DiaryMedia.of({ name: '', path: `assets/example/${number}.jpeg`, mediaType: 'image' }),
  )

function comments(medias: readonly DiaryMedia[]): Comment[] {
  const time = now()
  const yesterday = (time - aDay) as Instant
  const comment = (number: number, createTime: Instant) =>
    Comment.of({
      id: `comment_${number}`,
      comment: S.sampleComment(number),
      diary: `diary_${number}`,
      image: '',
      createTime,
      updateTime: time,
      medias: number === 1 ? medias : [],
    })
  return [comment(1, time), comment(2, yesterday)]
}
