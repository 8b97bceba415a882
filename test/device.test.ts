import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { build } from 'vite'
import { afterAll, beforeAll, expect, vi } from 'vitest'
import { test as journey } from './end_to_end.ts'
import { imageDifference } from './image_difference.ts'
import { Person } from './person.ts'

let home = ''
/** Script and styles of the built app, with `window.device` for the tests. */
const page = { js: '', css: '' }

beforeAll(async () => {
  home = await mkdtemp(join(tmpdir(), 'home-'))
  vi.stubEnv('HOME', home)
  const bundle = await build({
    configFile: 'vite.config.ts',
    logLevel: 'warn',
    build: {
      write: false,
      rolldownOptions: { input: join(import.meta.dirname, 'app_exposing_device_functions.tsx') },
    },
  })
  for (const part of [bundle].flat().flatMap((result) => ('output' in result ? result.output : []))) {
    if (part.type === 'chunk') page.js = part.code
    else if (part.fileName.endsWith('.css')) page.css = String(part.source)
  }
})

afterAll(async () => {
  vi.unstubAllEnvs()
  await rm(home, { recursive: true })
})

const test = journey.extend<{ builder: Person }>({
  builder: async ({ browser, diary }, use) => {
    await browser.route('**/assets/*.js', (route) =>
      route.fulfill({ contentType: 'text/javascript', body: page.js }),
    )
    await browser.route('**/assets/*.css', (route) =>
      route.fulfill({ contentType: 'text/css', body: page.css }),
    )
    const builder = new Person(await browser.newPage())
    await builder.opens(diary)
    await builder.page.waitForFunction(() => window.device)
    await use(builder)
  },
})

test('chosen files are uploaded to the core in their order', async ({ builder }) => {
  const chooser = builder.page.waitForEvent('filechooser')
  const picked = builder.page.evaluate(() => window.device.FilePickerHelper.pickFiles())
  const files = ['湖 1.jpg', 'b.wav', 'c.pdf'].map((name) => ({
    name,
    mimeType: 'image/jpeg',
    buffer: Buffer.from(`in ${name}`),
  }))
  await (await chooser).setFiles(files)
  const arrived = (await picked).map(async ({ name, path }) => [name, await readFile(path, 'utf8')])
  expect(await Promise.all(arrived)).toEqual([
    ['湖 1.jpg', 'in 湖 1.jpg'],
    ['b.wav', 'in b.wav'],
    ['c.pdf', 'in c.pdf'],
  ])
})

test('a file is saved into the chosen folder, and the next choice begins there', async ({
  builder,
  diary,
}) => {
  await mkdir(join(home, 'Music', 'Voices'), { recursive: true })
  await mkdir(join(diary.home, 'documents', 'image'), { recursive: true })
  await writeFile(join(diary.home, 'documents', 'image', 'a.wav'), 'la')
  const save = () =>
    builder.page.evaluate(() => void window.device.FileHelper.saveMediaToLocal('a.wav', 'audio'))
  await save()
  await builder.taps('Music')
  await builder.taps('Voices')
  await builder.sees('No folders here')
  await builder.taps('Choose this folder')
  await builder.sees('Saved to:')
  expect(await readFile(join(home, 'Music', 'Voices', 'a.wav'), 'utf8')).toBe('la')
  await save()
  await builder.sees('No folders here')
  await builder.taps('Up one folder')
  await builder.sees('Voices')
})

test('a captured picture looks like the page', async ({ builder, diary }) => {
  const { page } = builder
  await page.evaluate(() => window.device.openEntry())
  await builder.sees('Walked to the lake')
  await page.evaluate(() => document.fonts.ready)
  const entry = page.locator('#entry')
  const seen = await entry.screenshot()
  await entry.evaluate((view: HTMLElement) => window.device.DiaryHelper.shareImage(view))
  const album = join(diary.home, 'album')
  const [name = ''] = await readdir(album)
  expect(await imageDifference(page, seen, await readFile(join(album, name)))).toBeLessThan(0.005)
})

test('a view of three screens is captured as a whole, without revealing blurred text', async ({
  builder,
}) => {
  const { page } = builder
  await page.evaluate(() => window.device.openLongEntry())
  await builder.sees('Day 1')
  await page.evaluate(() => document.fonts.ready)
  const pictures = await page.evaluate(async () => {
    const view = document.querySelector('#long') as HTMLElement
    view.parentElement?.scrollTo(0, 700)
    const all: string[] = []
    for (const _ of ['one', 'other']) {
      const file = await window.device.DiaryHelper.saveImageToTempFile(view)
      const bytes = new Uint8Array(await file.arrayBuffer())
      all.push(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''))
    }
    return all
  })
  const [one = '', other = ''] = pictures
  const { width, height } = await sharp(Buffer.from(one, 'latin1')).metadata()
  expect([width, height]).toEqual([390 * 3, 2500 * 3])
  const rows = (picture: string, top: number, count: number) =>
    sharp(Buffer.from(picture, 'latin1'))
      .extract({ left: 0, top: top * 3, width: 390 * 3, height: count * 3 })
      .raw()
      .toBuffer()
  expect((await rows(one, 1200, 1300)).equals(await rows(other, 1200, 1300))).toBe(true)
  // Blurred text is replaced by random letters, different ones each time. So nobody can find the text by blurring guesses and
  // comparing.
  expect((await rows(one, 1000, 100)).equals(await rows(other, 1000, 100))).toBe(false)
  expect((await rows(one, 2499, 1)).every((colour) => colour === 0)).toBe(true)
})

test('the user can cancel the saving of a very long picture', async ({ builder, diary }) => {
  const { page } = builder
  await page.evaluate(() => window.device.openLongEntry())
  await builder.sees('Day 1')
  const isDone = page.evaluate(() => {
    const view = document.querySelector('#long') as HTMLElement
    view.style.height = '300000px'
    return window.device.DiaryHelper.saveImageToLocal(view)
  })
  await builder.taps('Cancel')
  await isDone
  expect(await readdir(join(diary.home, 'album')).catch(() => [])).toEqual([])
})

test('the audio player plays one sound at a time to its end, and recovers from a broken file', async ({
  builder,
  diary,
}) => {
  const { page } = builder
  const images = join(diary.home, 'documents', 'image')
  await mkdir(images, { recursive: true })
  await writeFile(join(images, 'bird.wav'), silence(0.4))
  await writeFile(join(images, 'broken.wav'), 'la')
  const state = () => page.evaluate(() => window.device.audio.state())
  const load = (name: string) => page.evaluate((path) => window.device.audio.load(path), name)
  const play = () => page.evaluate(() => window.device.audio.play('bird.wav'))

  await load('bird.wav')
  expect(await state()).toMatchObject({ name: 'bird.wav', state: 'stopped', totalDuration: 400 })
  for (const _ of ['once', 'and again']) {
    // When a sound ends, browsers first report a pause.
    expect(await play()).toEqual(['playing', 'paused', 'completed'])
    expect(await state()).toMatchObject({ position: 0 })
  }

  // After a sound file that can't be loaded, the audio player is empty. The next tap on Play loads the right file.
  await expect(load('broken.wav')).rejects.toThrow()
  expect(await state()).toMatchObject({ name: '', url: '', state: 'stopped' })
  expect(await play()).toEqual(['playing', 'paused', 'completed'])
})

/** Returns a WAV file with 8000 bytes per second. */
function silence(seconds: number): Buffer {
  const length = seconds * 8000
  const file = Buffer.alloc(44 + length, 128)
  file.write('RIFF    WAVEfmt ')
  file.write('data', 36)
  file.writeUInt32LE(36 + length, 4)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(8000, 24)
  file.writeUInt32LE(8000, 28)
  file.writeUInt16LE(1, 32)
  file.writeUInt16LE(8, 34)
  file.writeUInt32LE(length, 40)
  return file
}
