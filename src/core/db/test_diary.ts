import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import type { DiaryCommentCompanion } from '#common/tables/comment_table.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { DiaryPieceTagRelCompanion } from '#common/tables/entry_tag_link_table.ts'
import type { DiaryMediaTableCompanion } from '#common/tables/media_table.ts'
import type { DiaryTagCompanion } from '#common/tables/tag_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { AppDb, type RowsByTable } from './app_db.ts'

/** Creation and update time of all rows in tests: 5 March 2024, 9:30 in the morning, local time. */
const time = new Date(2024, 2, 5, 9, 30).getTime() as Instant
const times = { createTime: time, updateTime: time }

/** Creates database rows for tests, with all required columns. The given values replace the defaults. */
export const rowOf = {
  diary: (id: string, values: Partial<DiaryPieceData> = {}): DiaryPieceData => ({
    id,
    event: '',
    thought: '',
    image: '',
    date: CalendarDay.of(2024, 3, 5),
    time,
    mood: '',
    weather: '',
    location: '',
    extra: '',
    festival: '',
    blur: false,
    star: 0,
    isCapsule: false,
    deleted: false,
    deletedTime: 0 as Instant,
    wordCount: 0,
    imageCount: 0,
    thoughtCount: 0,
    ...times,
    ...values,
  }),
  media: (path: string, values: DiaryMediaTableCompanion): DiaryMediaTableCompanion => ({
    path,
    name: path,
    mediaType: 0,
    size: 0,
    position: 0,
    extra: '',
    ...times,
    ...values,
  }),
  comment: (id: string, diary: string, values: DiaryCommentCompanion = {}): DiaryCommentCompanion => ({
    id,
    diary,
    comment: id,
    ...times,
    ...values,
  }),
  tag: (id: string, values: DiaryTagCompanion = {}): DiaryTagCompanion => ({
    id,
    tag: id,
    color: 0,
    ...times,
    ...values,
  }),
  /** Creates a link between an entry and a tag. Its `id` must have the form "entry#tag". */
  rel: (id: string, values: DiaryPieceTagRelCompanion = {}): DiaryPieceTagRelCompanion => {
    const [pieceId, tagId] = id.split('#')
    return { id, pieceId, tagId, createTime: time, ...values }
  },
}

export const bodyOf = bodyFromPlainText

/** Merges the databases of all devices with each other, until each device has all changes. */
export async function mergeAllDevices(devices: readonly AppDb[], rounds = 2): Promise<void> {
  for (let round = 0; round < rounds; round++) {
    for (const here of devices) for (const there of devices) if (here !== there) await here.merge(there)
  }
}

/** Creates a database for a test in its own folder, without the welcome entries. */
export async function testDiary(rows: RowsByTable = {}): Promise<AppDb> {
  const db = AppDb.open(join(await testFolder(), 'db.sqlite'))
  onTestFinished(() => db.close())
  // The database of a test needn't survive a power cut, so SQLite doesn't wait for fsync.
  db.run('PRAGMA synchronous = OFF')
  db.run('DELETE FROM vomo_diary_piece')
  db.add(rows)
  return db
}
