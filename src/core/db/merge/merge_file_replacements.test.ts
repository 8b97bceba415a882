/*
 * Checks that replacing a photo's file, which gives it a new path and a new row, stays invisible
 * to the user. A property test plays random edits, merges and replacements on three devices and
 * compares the outcome with the same steps without replacements. Two further tests cover a device
 * that shows both rows of one photo, and an old path that belongs to another entry's photo by now.
 * Several steps move the clock, so it is reset after each test.
 */
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import { mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'

afterEach(() => setClockOffset(0))

const photos = ['a', 'b', 'c', 'd']

const initialPhotos = photos.map((name, position) =>
  DiaryMedia.of({
    name,
    path: `${name}.heic`,
    mediaType: 'image',
    thumbnailPath: null,
    diary: 'entry',
    comment: null,
    position,
    // Photos of older app versions have no key by which texts refer to them.
    extraInfo: name < 'c' ? null : DiaryMediaExtra.of({ name: `key of ${name}` }),
    createTime: (position + 1) as Instant,
  }),
)

const openDevice = () =>
  testDiary({
    diaries: [rowOf.diary('entry', { imageCount: photos.length })],
    medias: initialPhotos.map(DiaryMedia.toData),
  })

/**
 * Finds the letter of a photo whatever its path is now: `key of c` gives `c`, and without a key
 * `a.heic` and `a.heif` both give `a`.
 */
const nameOf = (media: DiaryMedia) => /(\w)(\.\w+)?$/.exec(mediaKeyOf(media) || media.path)?.[1]

const entryOf = ({ diaryPieceDao }: AppDb) => diaryPieceDao.queryDiaryById('entry')

/** Changes the photos of the entry as a user does in the editor, and saves it. */
function change(db: AppDb, changed: (medias: readonly DiaryMedia[]) => readonly DiaryMedia[]): void {
  const opened = entryOf(db)
  if (opened) db.diaryPieceDao.saveDiary({ ...opened, medias: [...changed(opened.medias)] }, opened)
}

const actions: Readonly<Record<string, (db: AppDb) => unknown>> = {
  ...Object.fromEntries(
    photos.flatMap((name) => [
      [
        `takes ${name} off`,
        (db: AppDb) => change(db, (all) => all.filter((media) => nameOf(media) !== name)),
      ],
      [
        `puts ${name} first`,
        (db: AppDb) =>
          change(db, (all) =>
            all.toSorted((one, two) => Number(nameOf(two) === name) - Number(nameOf(one) === name)),
          ),
      ],
    ]),
  ),
  // An undo restores the photos with the paths that they had when the page was opened.
  'takes all changes back': (db) =>
    change(db, () => initialPhotos.map((media) => ({ ...media, updateTime: now() }))),
  'puts it into the bin': (db) => db.diaryPieceDao.markDiariesDeleted(['entry'], true, now()),
  'brings it back': (db) => db.diaryPieceDao.markDiariesDeleted(['entry'], false, now()),
}

/**
 * Replaces the file of a photo. The first call only corrects its extension (.heic to .heif), the next one replaces it by a
 * JPEG.
 */
function replacePhotoFile(db: AppDb, name: string | undefined): void {
  const path = entryOf(db)?.medias.find((media) => nameOf(media) === name)?.path ?? ''
  // The order of the two replacements matters. `d.heic` becomes `d.heif`, and on the next call
  // `d.heif` becomes `d.jpg`; the other way round, the first call would go straight to `d.jpg`.
  replaceMediaFile(db, path, { path: path.replace('.heif', '.jpg').replace('.heic', '.heif') })
}

const shownBy = (db: AppDb) => {
  const { medias, imageCount } = entryOf(db) as Diary
  return { medias: medias.map(nameOf), imageCount }
}

test('shows each photo once if its file is replaced while other devices change the entry', async () => {
  const device = fc.nat(2)
  const step = fc.oneof(
    fc.constantFrom(...Object.keys(actions)),
    device,
    fc.constantFrom(...photos.map((name) => `${name} gets a new file`)),
  )
  await fc.assert(
    fc.asyncProperty(fc.array(fc.tuple(device, step), { minLength: 3, maxLength: 14 }), async (steps) => {
      const shown = []
      // The first round skips the replacements and serves as the expected result for the second,
      // so the test needs no model of how edits on several devices should combine.
      for (const getNewFiles of [false, true]) {
        const devices = await Promise.all([openDevice(), openDevice(), openDevice()])
        for (const [index, [at, action]] of steps.entries()) {
          // Steps get clearly separate times, equal in both rounds, so the later change wins for
          // the same reason in each.
          setClockOffset(index * 10_000)
          const here = devices[at] as AppDb
          // A number means merging from that device, and merging with itself is skipped. Texts
          // about new files have no entry in `actions`, so they reach the last branch, where the
          // first character names the photo.
          if (typeof action === 'number') {
            if (action !== at) await here.merge(devices[action] as AppDb)
          } else if (actions[action]) actions[action](here)
          else if (getNewFiles) replacePhotoFile(here, action[0])
        }
        setClockOffset(steps.length * 10_000)
        await mergeAllDevices(devices, 3)
        // Restore the entry if it is in the recycle bin, so that its photos can be compared.
        for (const db of devices) actions['brings it back']?.(db)
        shown.push(devices.map(shownBy))
      }
      expect(shown[1]).toEqual(shown[0])
    }),
    { numRuns: 40 },
  )
})

test.each(['heic', 'heif'])(
  'keeps a photo that an earlier version shows twice when the user removes the %s file there',
  async (ending) => {
    const [phone, old] = [await openDevice(), await openDevice()]
    replacePhotoFile(phone, 'd')
    const write = (path: string, deleted: boolean) =>
      old.update(diaryMediaTable, { deleted, updateTime: now() }, 'path = ?', path)
    // Gives the old path a later time than the phone's replacement, so that its row, which knows
    // of no next path, wins when rows are copied.
    write('d.heic', false)
    old.run('ATTACH ? AS there', phone.path)
    old.run("INSERT INTO diary_media SELECT * FROM there.diary_media WHERE path = 'd.heif'")
    old.run('DETACH there')
    setClockOffset(10_000)
    // Either removal must leave the photo in place. With `heif` removed, the new row is deleted
    // and the old one is not, so the old row's state is taken over. With `heic` removed, the new
    // row is still there and stays as it is.
    write(`d.${ending}`, true)
    await phone.merge(old)
    expect(shownBy(phone).medias).toEqual(photos)
  },
)

test('keeps a photo that has a new path if another device uses its old path', async () => {
  const photo = rowOf.media('1.jpg', { diary: 'b' })
  const own = { ...photo, path: '1_b-1.jpg' }
  // Marks `1.jpg` as left behind in favour of `1_b-1.jpg`. The tablet has a different photo at
  // `1.jpg`, in entry `a`, so following the next path without comparing owners would mix up the
  // two photos.
  const left = {
    deleted: true,
    extra: '{"nextPath":"1_b-1.jpg"}',
    updateTime: now(),
  }
  const phone = await testDiary({ diaries: [rowOf.diary('b')], medias: [own, { ...photo, ...left }] })
  const tablet = await testDiary({
    diaries: [rowOf.diary('a')],
    medias: [rowOf.media('1.jpg', { diary: 'a' })],
  })
  await mergeAllDevices([phone, tablet])
  for (const { diaryPieceDao } of [phone, tablet]) {
    const paths = ['a', 'b'].map((id) => diaryPieceDao.queryDiaryById(id)?.medias.map(({ path }) => path))
    expect(paths).toEqual([['1.jpg'], ['1_b-1.jpg']])
  }
})
