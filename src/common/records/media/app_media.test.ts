/*
 * Checks what the album derives from the owner of a media item, an entry or a comment: its text in
 * one line, and its day and month in UTC.
 */
import { expect, test } from 'vitest'
import { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { Millis } from '#common/time/millis.ts'
import { AppMedia, AppMediaExt } from './app_media.ts'
import { DiaryMedia } from './diary_media.ts'

const media = DiaryMedia.of({ name: 'a', path: 'a', mediaType: 'image' })

// The inner line break becomes a space and the last one is trimmed away; an empty body is returned
// before the conversion to plain text.
test.each([
  ['[{"insert":"By the lake\\nAt home\\n"}]', 'By the lake At home'],
  ['', ''],
])('the album shows the body %j as %j', (event, shown) => {
  expect(AppMediaExt.content({ media, diary: { event } as Diary, comment: null })).toBe(shown)
})

test('a comment of late evening in UTC counts for that day, wherever it was written', () => {
  // Months count from 0, so this is 14 March; at UTC+1 it is already 15 March, which local-time
  // arithmetic would return.
  const createTime = Date.UTC(2024, 2, 14, 23, 30) as Millis
  const comment = Comment.of({
    id: 'a',
    comment: 'Yes!',
    image: '',
    diary: 'b',
    createTime,
    updateTime: createTime,
  })
  const shown = AppMedia.of({ media, comment })
  expect(AppMediaExt.date(shown)).toBe(Date.UTC(2024, 2, 14))
  expect(AppMediaExt.month(shown)).toBe(Date.UTC(2024, 2, 1))
  expect(AppMediaExt.content(shown)).toBe('Yes!')
})
