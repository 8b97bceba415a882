import { readFile } from 'node:fs/promises'
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { Comment } from '#common/records/comments/comment.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { anHour } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { bodyOf, hearOfEachOther, rowOf, testDiary } from '#core/db/test_diary.ts'
import { purgeDeletedText } from './purge_deleted_text.ts'

afterEach(() => setClockOffset(0))

const forgetAll = (db: AppDb) => purgeDeletedText(db, Number.MAX_SAFE_INTEGER as Millis)
const entry = ({ diaryPieceDao }: AppDb) => diaryPieceDao.queryDiaryById('a')
const isInBin = ({ diaryPieceDao }: AppDb) =>
  diaryPieceDao.queryAllDeletedDiary().some(({ id }) => id === 'a')
const wordsOf = (text: string) => text.split(/\s+/).filter(Boolean).toSorted()

function shownBy(db: AppDb) {
  const shown = entry(db)
  if (!shown) return isInBin(db) ? 'bin' : 'gone'
  const comments = shown.comments.map(({ comment }) => wordsOf(comment).join(' ')).toSorted()
  return { words: wordsOf(QuillDocumentHelper.diaryToPlainText(shown.event)), comments }
}

let last = 0
const acts: Readonly<Record<string, (db: AppDb) => void>> = {
  writes(db) {
    const opened = entry(db)
    if (!opened) return
    const text = QuillDocumentHelper.diaryToPlainText(opened.event).trim()
    db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf(`${text} w${++last}`.trim()) }, opened)
  },
  comments(db) {
    const opened = entry(db)
    if (!opened) return
    const [known = null] = opened.comments
    const times = { createTime: now(), updateTime: now() }
    const begun = known ?? Comment.of({ id: `@${++last}`, diary: 'a', comment: '', image: '', ...times })
    db.diaryCommentDao.saveComment({ ...begun, comment: `${begun.comment} c${++last}`.trim() }, known)
  },
  'puts it into the bin': (db) => entry(db) && db.diaryPieceDao.markDiariesDeleted(['a'], true, now()),
  'brings it back': (db) => isInBin(db) && db.diaryPieceDao.markDiariesDeleted(['a'], false, now()),
  'deletes it for good': (db) => isInBin(db) && db.diaryPieceDao.deleteDiariesForGood(['a'], now()),
}

const clocks = [0, 7 * anHour, -5 * anHour]
const some = fc.nat(clocks.length - 1)
const act = fc.constantFrom('writes', 'deletes it for good', ...Object.keys(acts))

/** Runs each step on one of the devices. Then some devices purge deleted texts: one for each bit of `forgetting`. */
async function live<Step>(
  devices: readonly AppDb[],
  steps: readonly (readonly [at: number, step: Step, forgetting: number])[],
  take: (here: AppDb, step: Step) => unknown,
): Promise<void> {
  const [first] = devices as [AppDb]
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
  const begun = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('begin') }))
  first.diaryPieceDao.saveDiary(begun, null)
  for (const db of devices) if (db !== first) await db.merge(first)
  for (const [index, [at, step, forgetting]] of steps.entries()) {
    setClockOffset(index * 100 + (clocks[at] ?? 0))
    await take(devices[at] as AppDb, step)
    for (const [bit, db] of devices.entries()) if (forgetting & (1 << bit)) forgetAll(db)
  }
}

test('nobody finds words there that are deleted for good, and other devices learn of the deletion', async () => {
  const secret = 'Nobody shall read this'
  const diaries = [rowOf.diary('a', { event: bodyOf(secret) })]
  const rows = { diaries, comments: [rowOf.comment('c', 'a', { comment: secret })] }
  const [phone, tablet] = [await testDiary(rows), await testDiary(rows)]
  acts.writes?.(phone)
  await tablet.merge(phone)
  phone.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  phone.diaryPieceDao.deleteDiariesForGood(['a'], now())
  purgeDeletedText(phone, (now() - anHour) as Millis)
  expect(phone.get('SELECT event FROM vomo_diary_piece')).not.toEqual({ event: '' })
  forgetAll(phone)
  const copy = `${phone.path}.copy`
  await phone.backupTo(copy)
  expect(await readFile(copy, 'utf8')).not.toContain(secret)
  await hearOfEachOther([tablet, phone])
  expect([phone, tablet].map(shownBy)).toEqual(['gone', 'gone'])
})

test('where somebody writes on in an entry that others have forgotten, it comes back with all words of that device', async () => {
  const devices = await Promise.all(clocks.map(() => testDiary()))
  /** An action of the user, or the index of the device to merge. */
  const step = fc.oneof(act, some)
  const steps = fc.array(fc.tuple(some, step, fc.nat(7)), { minLength: 6, maxLength: 25 })
  await fc.assert(
    fc.asyncProperty(steps, async (taken) => {
      await live(devices, taken, async (here, name) => {
        if (typeof name === 'string') return acts[name]?.(here)
        const there = devices[name] as AppDb
        if (there !== here) await here.merge(there)
      })
      await hearOfEachOther(devices, 4)
      const [life, ...others] = devices.map(shownBy)
      for (const other of others) expect(other).toEqual(life)
      if (typeof life === 'object') expect(life.words).toContain('begin')
    }),
    { numRuns: 120 },
  )
})
