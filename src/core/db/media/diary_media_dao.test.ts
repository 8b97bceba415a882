/*
 * Checks the order and the filtering of the two albums, of entries and of comments, on a test
 * diary filled with small rows. Both tests flatten the album with `AlbumMedias.toAppMedias` and
 * compare media paths with their owners, so a wrong order fails as well as a missing photo.
 */
import { afterEach, expect, test } from 'vitest'
import { AlbumMedias } from '#common/records/media/album_medias.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media, comment } = rowOf

// The clock offset is shared by the tests, so a clock set in one would otherwise shift what counts
// as today in the next.
afterEach(() => setClockOffset(0))

test('the album begins with the newest entry and keeps each one’s photos together', async () => {
  startClockAt('2024-03-06T07:00:00+08:00')
  // These times all lie on 1 March, also that of the entry dated 6 March. It must still come
  // first, so its date has to outweigh the day within `time`.
  const at = (clock: string) => new Date(`2024-03-01T${clock}`).getTime() as Millis
  const today = DayMs.of(2024, 3, 6)
  const db = await testDiary({
    diaries: [
      diary('noon', { time: at('12:00') }),
      diary('twin', { time: at('12:00') }),
      diary('late', { time: at('21:00') }),
      diary('today', { date: today, time: at('01:00') }),
      diary('tomorrow', { date: DayMs.addDays(today, 1) }),
      diary('childhood', { date: DayMs.of(1958, 3, 6) }),
      diary('deleted', { deleted: true }),
    ],
    medias: [2, 1].flatMap((position) =>
      ['noon', 'late', 'twin', 'today', 'tomorrow', 'deleted', 'childhood'].map((id) =>
        media(`${id} ${position}`, { diary: id, position }),
      ),
    ),
  })
  const album = db.diaryMediaDao.getDiaryMedias({})
  const shown = AlbumMedias.toAppMedias(album).map(({ media, diary }) => [media.path, diary?.id])
  const order = ['today', 'late', 'noon', 'twin', 'childhood']
  // Position 2 was stored before position 1, so insertion order can't pass here. "noon" and "twin"
  // share a time, and sorting single photos could mix theirs.
  expect(shown).toEqual(order.flatMap((id) => [1, 2].map((position) => [`${id} ${position}`, id])))
  expect(db.diaryMediaDao.getDiaryMedias({ startDate: today }).medias).toHaveLength(2)
})

test('the album of comments shows those of deleted entries, but of no deleted comment', async () => {
  const db = await testDiary({
    diaries: [diary('a', { deleted: true })],
    comments: [
      comment('old', 'a', { createTime: 1 as Millis }),
      comment('new', 'a', { createTime: 2 as Millis }),
      comment('deleted', 'a', { deleted: true }),
    ],
    medias: ['old', 'new', 'deleted'].map((id) => media(id, { comment: id })),
  })
  const shown = AlbumMedias.toAppMedias(db.diaryMediaDao.getCommentMedias())
  expect(shown.map(({ media, comment }) => [media.path, comment?.id])).toEqual([
    ['new', 'new'],
    ['old', 'old'],
  ])
})
