/*
 * Checks that purging removes deleted text from the database file, yet never makes devices
 * disagree or lose an entry that came back. The first test walks through one deletion on two
 * devices. The second runs random edits, deletions, merges and purges on three devices with
 * different clocks, merges them all, and compares what each one shows. Both read the result
 * through `shownBy`, and all actions work on the single entry `a`.
 */
import { readFile } from 'node:fs/promises'
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { Comment } from '#common/records/comments/comment.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { anHour } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { bodyOf, mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'
import { purgeDeletedText } from './purge_deleted_text.ts'

afterEach(() => setClockOffset(0))

/**
 * The cutoff lies far in the future, so every entry deleted for good counts as old enough and no
 * test has to wait.
 */
const purgeAll = (db: AppDb) => purgeDeletedText(db, Number.MAX_SAFE_INTEGER as Instant)
const entry = ({ diaryPieceDao }: AppDb) => diaryPieceDao.queryDiaryById('a')
const isInBin = ({ diaryPieceDao }: AppDb) =>
  diaryPieceDao.queryAllDeletedDiary().some(({ id }) => id === 'a')
/**
 * Sorting ignores where a merge has put the words, but a lost or doubled word still makes two
 * devices differ.
 */
const wordsOf = (text: string) => text.split(/\s+/).filter(Boolean).toSorted()

function shownBy(db: AppDb) {
  const shown = entry(db)
  // The query returns null both for an entry in the bin and for one deleted for good. Only the
  // list of the bin tells them apart.
  if (!shown) return isInBin(db) ? 'bin' : 'gone'
  const comments = shown.comments.map(({ comment }) => wordsOf(comment).join(' ')).toSorted()
  return { words: wordsOf(QuillDocumentHelper.diaryToPlainText(shown.event)), comments }
}

/**
 * Shared by all devices and never reset between runs, so no two edits add the same word, and a
 * word in a failed comparison points to one edit.
 */
let lastNumber = 0
const actions: Readonly<Record<string, (db: AppDb) => void>> = {
  writes(db) {
    const opened = entry(db)
    if (!opened) return
    const text = QuillDocumentHelper.diaryToPlainText(opened.event).trim()
    db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf(`${text} w${++lastNumber}`.trim()) }, opened)
  },
  comments(db) {
    const opened = entry(db)
    if (!opened) return
    // Edits the first comment if there is one. Otherwise `known` is null, which makes the save
    // below an insert.
    const [known = null] = opened.comments
    const times = { createTime: now(), updateTime: now() }
    const comment =
      known ?? Comment.of({ id: `@${++lastNumber}`, diary: 'a', comment: '', image: '', ...times })
    db.diaryCommentDao.saveComment(
      { ...comment, comment: `${comment.comment} c${++lastNumber}`.trim() },
      known,
    )
  },
  'puts it into the bin': (db) => entry(db) && db.diaryPieceDao.markDiariesDeleted(['a'], true, now()),
  'brings it back': (db) => isInBin(db) && db.diaryPieceDao.markDiariesDeleted(['a'], false, now()),
  'deletes it for good': (db) => isInBin(db) && db.diaryPieceDao.deleteDiariesForGood(['a'], now()),
}

/**
 * One clock per device: the second runs seven hours ahead and the third five hours behind. The
 * length of this list also sets the number of devices.
 */
const clocks = [0, 7 * anHour, -5 * anHour]
const anyDevice = fc.nat(clocks.length - 1)
/**
 * Two names are listed a second time, so each of them is drawn in 2 of 7 cases and the other three
 * in 1 of 7.
 */
const anyAction = fc.constantFrom('writes', 'deletes it for good', ...Object.keys(actions))

/** Runs each step on one of the devices. After each step, those devices purge deleted texts whose bit is set in `purging`. */
async function runSteps<Step>(
  devices: readonly AppDb[],
  steps: readonly (readonly [at: number, step: Step, purging: number])[],
  runStep: (here: AppDb, step: Step) => unknown,
): Promise<void> {
  const [first] = devices as [AppDb]
  // The devices are reused by all runs, so rows of the previous run have to go first.
  for (const db of devices) {
    for (const table of [
      'vomo_diary_piece',
      'vomo_diary_comment',
      'diary_known_text',
      'diary_entry_history',
    ]) {
      db.run(`DELETE FROM ${table}`)
    }
  }
  const initialEntry = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('begin') }))
  first.diaryPieceDao.saveDiary(initialEntry, null)
  // The other devices receive the entry by a merge, so all of them start from the same saved text.
  for (const db of devices) if (db !== first) await db.merge(first)
  for (const [index, [at, step, purging]] of steps.entries()) {
    // Step 3 on device 1 runs at an offset of 300 plus seven hours. Later steps get later times on
    // the same device, but not across devices.
    setClockOffset(index * 100 + (clocks[at] ?? 0))
    await runStep(devices[at] as AppDb, step)
    // `purging` is a bit mask: 5 is binary 101 and purges devices 0 and 2, but not 1.
    for (const [bit, db] of devices.entries()) if (purging & (1 << bit)) purgeAll(db)
  }
}

test('removes the text of an entry deleted for good, and tells other devices of the deletion', async () => {
  const secret = 'Nobody shall read this'
  const diaries = [rowOf.diary('a', { event: bodyOf(secret) })]
  const rows = { diaries, comments: [rowOf.comment('c', 'a', { comment: secret })] }
  const [phone, tablet] = [await testDiary(rows), await testDiary(rows)]
  actions.writes?.(phone)
  await tablet.merge(phone)
  phone.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  phone.diaryPieceDao.deleteDiariesForGood(['a'], now())
  // The entry was deleted just now, so a cutoff one hour ago must leave its text alone.
  purgeDeletedText(phone, (now() - anHour) as Instant)
  expect(phone.get('SELECT event FROM vomo_diary_piece')).not.toEqual({ event: '' })
  purgeAll(phone)
  const copy = `${phone.path}.copy`
  await phone.backupTo(copy)
  // Reads the copy as raw text, so the secret would be found in any table, including the history
  // and the comments.
  expect(await readFile(copy, 'utf8')).not.toContain(secret)
  await mergeAllDevices([tablet, phone])
  expect([phone, tablet].map(shownBy)).toEqual(['gone', 'gone'])
})

test('restores an entry with its text if one device edits it after others have purged it', async () => {
  const devices = await Promise.all(clocks.map(() => testDiary()))
  /** Name of a user's action, or the index of the device from which to merge. */
  const step = fc.oneof(anyAction, anyDevice)
  const steps = fc.array(fc.tuple(anyDevice, step, fc.nat(7)), { minLength: 6, maxLength: 25 })
  await fc.assert(
    fc.asyncProperty(steps, async (taken) => {
      await runSteps(devices, taken, async (here, name) => {
        if (typeof name === 'string') return actions[name]?.(here)
        const there = devices[name] as AppDb
        if (there !== here) await here.merge(there)
      })
      await mergeAllDevices(devices, 4)
      const [merged, ...others] = devices.map(shownBy)
      for (const other of others) expect(other).toEqual(merged)
      // Applies only if the entry is still shown. For `bin` and `gone`, the comparison above is
      // the whole check.
      if (typeof merged === 'object') expect(merged.words).toContain('begin')
    }),
    { numRuns: 120 },
  )
})
