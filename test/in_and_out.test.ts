import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { TextWriter, Uint8ArrayReader, ZipReader } from '@zip.js/zip.js'
import { afterAll, beforeAll, expect, vi } from 'vitest'
import { zipOf } from '#core/import/test_import.ts'
import { journey as test } from './journey.ts'
import type { Person } from './person.ts'

let home = ''
beforeAll(async () => {
  home = await mkdtemp(join(tmpdir(), 'home-'))
  vi.stubEnv('HOME', home)
})
afterAll(async () => {
  vi.unstubAllEnvs()
  await rm(home, { recursive: true })
})

/** A journal from elsewhere, with an entry for each of as many days from Christmas 2009 on. */
async function journal(days: number): Promise<Buffer> {
  const entries = Array.from({ length: days }, (_, day) => ({
    uuid: `${day}`,
    text: `Day ${day} ${'*snow* '.repeat(20)}`,
    creationDate: new Date(Date.UTC(2009, 11, 24 + day, 4)).toISOString(),
  }))
  return Buffer.from(await zipOf({ 'journal.json': JSON.stringify({ entries }) }))
}

async function takesIn({ page }: Person, row: string, buffer: Buffer): Promise<void> {
  const chooser = page.waitForEvent('filechooser')
  await page.getByText(row, { exact: true }).locator('visible=true').last().click()
  await (await chooser).setFiles({ name: 'journal.zip', mimeType: 'application/zip', buffer })
}

test('an old diary comes in, reaches the export at once, and goes out as Markdown into a folder', async ({
  person,
}) => {
  await person.opensSettings()
  await person.taps('Data management')
  await person.taps('Import from third-party apps or Markdown')
  await takesIn(person, 'Import from Day One zip', await journal(2))
  await person.sees('Import completed: 2 diaries')

  await person.taps('Back')
  await person.taps('Export')
  await person.sees('Dec 24, 2009')
  await person.taps('Past to now')
  await person.taps('Export Markdown')
  await person.taps('Save as')
  await person.taps('Choose this folder')
  await person.sees('Save success')
  const [name = ''] = await readdir(home)
  const zip = new ZipReader(new Uint8ArrayReader(await readFile(join(home, name))))
  const [file] = await zip.getEntries()
  if (!file || file.directory) throw new Error('The archive is empty')
  expect(await file.getData(new TextWriter())).toMatch(
    /^\[TOC]\n\n# 2009 Year\n[\s\S]*Day 0 _snow[\s\S]*Day 1 _snow/,
  )
})

test('a long import tells how far it is, also after a reload, and stops when the person wants', async ({
  person,
}) => {
  const { page } = person
  await person.opensSettings()
  await person.taps('Data management')
  await person.taps('Import from third-party apps or Markdown')
  await takesIn(person, 'Import from Day One zip', await journal(60_000))
  await person.sees('Importing...')
  await person.reloads()
  await person.opensSettings()
  await person.taps('Data management')
  await person.taps('Import from third-party apps or Markdown')
  const progress = page.getByRole('progressbar')
  await expect.poll(async () => Number(await progress.getAttribute('aria-valuenow'))).toBeGreaterThan(0)
  await person.taps('Cancel')
  await person.sees('Import stopped: ')

  await page.getByRole('button', { name: /^Sync log/ }).click()
  await person.sees('开始导入Day One')
  await person.taps('分享日志')
  await person.sees('1. Day One_')
})
