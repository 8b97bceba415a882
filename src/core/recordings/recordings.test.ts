/*
 * Checks how recordings survive interruptions, grow beyond the limit of the header, stay in their
 * folder and disappear with their diary. The tests write generated audio through `Recordings` into
 * a temporary home folder, then read the files themselves. A second instance on the same home
 * folder stands for a restarted core, which finds the recording through the saved settings.
 */
import { readdir, readFile, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { expect, test } from 'vitest'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { mediaOfRecording } from '#common/records/media/recording_state.ts'
import { now } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { createMediaApi } from '#core/media/create_media_api.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { Recordings } from './recordings.ts'
import { headerLength } from './wav.ts'

/**
 * 44,100 samples for two channels with 2 bytes each make 176,400 bytes.
 */
const second = 44_100 * 4
/**
 * Gives a single chunk filled with one byte value, by which the tests recognise the part. `for
 * await` also accepts a plain array, hence the casts to `never`.
 */
const audio = (seconds: number, value: number) => [Buffer.alloc(seconds * second, value)]

async function recordingsOf(home: string): Promise<Recordings> {
  return (await setupLocator({ home, album: '' })).get(Recordings)
}

/** Returns the length of a recording in seconds, as a player reads it from the header of the file. */
const durationInHeader = async (path: string) =>
  (await readFile(path)).readUInt32LE(headerLength - 4) / second

test('keeps an interrupted recording, and reports it until the user has decided', async () => {
  const home = await testFolder()
  const before = await recordingsOf(home)
  const path = await before.begin()
  const name = basename(path)
  await before.write(path, 0, audio(2, 1) as never)
  // The first second reaches the file before the error. The error skips the header update in
  // `write`, so the header still says 2 seconds while the file holds 3.
  const interruptedAudio = (async function* () {
    yield* audio(1, 2)
    throw new Error('The page is gone')
  })()
  await expect(before.write(path, 2 * second, interruptedAudio)).rejects.toThrow('gone')
  expect(await durationInHeader(path)).toBe(2)

  const after = await recordingsOf(home)
  // The duration is 3 because it is calculated from the file size, not from the header.
  expect(await after.findInterrupted()).toEqual({ path, duration: 3 })
  // The page is still open, and sends the part of the recording again that wasn't confirmed.
  await after.write(name, 2 * second, audio(2, 3) as never)
  // The repeated part starts at second 2 and lasts 2 seconds, so it overwrites the unconfirmed
  // second and ends at 4.
  expect(await durationInHeader(path)).toBe(4)
  expect((await readFile(path)).subarray(headerLength + 2 * second).every((byte) => byte === 3)).toBe(true)
  after.end()
  expect(await after.findInterrupted()).toBeNull()
})

test('continues after seven hours, when the length no longer fits into the header', async () => {
  const recordings = await recordingsOf(await testFolder())
  const path = await recordings.begin()
  // 7 × 3600 × 176,400 is 4,445,280,000 bytes, more than the 4,294,967,295 that a 32-bit field can
  // hold. Only the one second after this position is sent; the gap before it reads as zeros.
  const position = 7 * 3600 * second
  await recordings.write(path, position, audio(1, 1) as never)
  expect((await stat(path)).size).toBe(headerLength + position + second)
})

test('writes audio only into the folder of recordings', async () => {
  const home = await testFolder()
  const recordings = await recordingsOf(home)
  await recordings.begin()
  const settings = join(home, 'support/preferences.json')
  const { size } = await stat(settings)
  // From the recordings folder, this path would lead to the settings file. Reduced to a file name,
  // it matches no recording, and the mode 'r+' creates none.
  await expect(recordings.write('../../support/preferences.json', 0, audio(1, 0) as never)).rejects.toThrow(
    'ENOENT',
  )
  // Without the check, -50 would end up 6 bytes before the start of the file. The error is a
  // `RangeError` although 'a.wav' doesn't exist, because the position is checked before the file
  // is opened.
  await expect(recordings.write('a.wav', -50, audio(1, 0) as never)).rejects.toThrow(RangeError)
  expect((await stat(settings)).size).toBe(size)
  expect(await readdir(join(home, 'documents/record'))).toHaveLength(1)
})

test('deletes a recording together with its copy in the diary', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: '' })
  const recordings = locator.get(Recordings)
  const record = async (value: number) => {
    const path = await recordings.begin()
    await recordings.write(path, 0, audio(1, value) as never)
    return path
  }
  // Both recordings have the same size, so only the hash of their content can tell them apart.
  const [path, other] = [await record(1), await record(2)]
  const media = createMediaApi(locator)
  const copy = await media.saveToLocal({ ...mediaOfRecording({ path, duration: 1 }), diary: 'a' }, now())
  const { diaryPieceDao } = locator.get(AppDb)
  diaryPieceDao.saveDiary({ ...DiaryPieceDataMapper.toModel(rowOf.diary('a')), medias: [copy] }, null)
  diaryPieceDao.markDiariesDeleted(['a'], true, now())
  diaryPieceDao.deleteDiariesForGood(['a'], now())
  // The call above isn't awaited and the original may be removed a little later, so the folder is
  // polled.
  await expect.poll(() => readdir(join(home, 'documents/record'))).toEqual([basename(other)])
})
