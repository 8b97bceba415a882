/*
 * Fills a test diary with media in live, deleted and remote variants and compares the paths that
 * `referencedMediaFiles` yields with those expected.
 */
import { expect, test } from 'vitest'
import { rowOf, testDiary } from '#core/db/test_diary.ts'
import { referencedMediaFiles } from './referenced_media_files.ts'

const { diary, comment, media } = rowOf

test('lists every file that an entry or a comment shows, including the videos of live photos', async () => {
  // With two more rows that match, 4102 are read in batches of 2000, 2000 and 102, so paging has
  // to continue after the last path twice.
  const many = Array.from({ length: 4100 }, (_, number) => `${number}.jpg`)
  const db = await testDiary({
    diaries: [diary('a'), diary('in the bin', { deleted: true })],
    comments: [comment('c', 'a'), comment('taken back', 'a', { deleted: true })],
    medias: [
      ...many.map((path) => media(path, { diary: 'a' })),
      media('living.jpg', { diary: 'a', mediaType: 4, thumbnailPath: 'living.mp4' }),
      media('said.jpg', { comment: 'c' }),
      media('https://a.example/sea.jpg', { diary: 'a' }),
      media('removed.jpg', { diary: 'a', deleted: true }),
      media('in the bin.jpg', { diary: 'in the bin' }),
      media('taken back.jpg', { comment: 'taken back' }),
    ],
  })
  const shown = [...many, 'living.jpg', 'living.mp4', 'said.jpg']
  // Sorting both sides ignores the order but still reveals a path listed twice.
  expect([...referencedMediaFiles(db)].map(({ path }) => path).toSorted()).toEqual(shown.toSorted())
})
