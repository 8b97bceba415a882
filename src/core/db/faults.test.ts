import { spawnSync } from 'node:child_process'
import { rm, statfs, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { AppDb } from './app_db.ts'
import { writeOlderFile } from './write_older_file.ts'

test('a file that is no database is named, and stays as it is', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  await writeFile(path, 'Dear diary, '.repeat(500))
  expect(() => AppDb.open(path)).toThrow('Could not open db.sqlite: file is not a database')
})

test('two connections see what the other one has finished', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  const one = AppDb.open(path)
  const other = AppDb.open(path)
  const moods = () => other.all<{ mood: string }>('SELECT DISTINCT mood FROM vomo_diary_piece')
  one.transaction(() => {
    one.update(diaryPiece, { mood: '🌧' }, 'true')
    expect(moods()).toEqual([{ mood: '😎' }])
  })
  expect(moods()).toEqual([{ mood: '🌧' }])
  expect(other.update(diaryPiece, { mood: '🌈' }, 'true')).toBe(3)
  expect(one.row(diaryPiece, '')?.mood).toBe('🌈')
  one.close()
  other.close()
})

/** A disk of two megabytes. */
async function smallDisk(): Promise<string | undefined> {
  const folder = await testFolder()
  const { status } = spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=2m', 'tmpfs', folder])
  if (status !== 0) return undefined
  onTestFinished(() => void spawnSync('umount', [folder]))
  return folder
}

test('a full disk stops an upgrade and a save, and neither costs a word', async ({ skip }) => {
  const disk = await smallDisk()
  if (!disk) return skip('Only the system’s own user can make a small disk.')
  const path = join(disk, 'db.sqlite')
  const filler = join(disk, 'filler')
  const fill = async (blocksLeft: number) => {
    await rm(filler, { force: true })
    const { bavail, bsize } = await statfs(disk)
    await writeFile(filler, Buffer.alloc((bavail - blocksLeft) * bsize))
  }

  writeOlderFile(path, 13)
  await fill(12)
  expect(() => AppDb.open(path)).toThrow(
    'Could not upgrade db.sqlite from version 13: database or disk is full',
  )
  await rm(filler)
  let upgrades = 0
  const db = AppDb.open(path, () => upgrades++)
  expect(upgrades).toBe(1)
  expect(db.rows(diaryPiece)).toHaveLength(3)

  await fill(12)
  const save = () => db.update(diaryPiece, { event: 'long '.repeat(20_000) }, 'id = ?', 'old')
  expect(save).toThrow('database or disk is full')
  expect(db.row(diaryPiece, 'WHERE id = ?', 'old')?.event).toContain("It's snowing")
  await rm(filler)
  expect(save()).toBe(1)
  db.close()
})
