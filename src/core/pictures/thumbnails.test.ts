/*
 * Runs `Thumbnails` against real files: pictures are drawn into a temporary folder, and the tests
 * check the pixel size of the file that comes back, or that it is the picture itself. Expected
 * sizes follow from the box after it is rounded up, such as 300 to 320, and not from the requested
 * one. The clock is shared state that decides which month's folder a thumbnail belongs to, so it
 * is put back to the real time after each test.
 */
import { mkdir, readdir, readFile, stat, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { afterEach, expect, test } from 'vitest'
import { startClockAt } from '#common/time/clock.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { fileNameOfWebPicture } from '#core/links/web_pictures.ts'
import { drawSvg } from './draw_svg.ts'
import { pictureSize } from './picture_size.ts'
import { Thumbnails } from './thumbnails.ts'

afterEach(() => startClockAt(new Date().toISOString()))

/**
 * The pictures lie beside `Stills` and not in it, so a listing of that folder shows nothing but
 * what `Thumbnails` wrote. The folder itself doesn't exist until then.
 */
async function openThumbnails() {
  const home = await testFolder()
  const folder = join(home, 'Stills')
  return {
    folder,
    thumbnails: new Thumbnails(folder),
    draw: async (name: string, width: number, height: number, orientation = 1) => {
      const path = join(home, name)
      const image = sharp({ create: { width, height, channels: 3, background: '#a73a00' } })
      // The orientation is only a tag, and the stored pixels stay `width` x `height`. With 6, a
      // picture of 2000 x 1500 is shown as 1500 x 2000.
      await image.withMetadata({ orientation }).toFile(path)
      return path
    },
  }
}

const sizeOf = async (path: string) => {
  const { width, height } = await sharp(path).metadata()
  return [width, height]
}

test('creates a thumbnail that covers its box and is hardly larger, also for rotated photos', async () => {
  const { thumbnails, draw } = await openThumbnails()
  const wide = await draw('wide.jpg', 2000, 1500)
  const rotated = await draw('turned.jpg', 2000, 1500, 6)
  const panorama = await draw('panorama.png', 3000, 300)
  // The larger of the two scales wins, so that both sides cover the box. For `wide`, 320/1500
  // exceeds 320/2000, which gives 427 x 320. A height of 0 leaves the scale to the width:
  // 1280/1500 turns 2000 into 1707.
  for (const [picture, width, height, wanted] of [
    [wide, 300, 300, [427, 320]],
    [rotated, 300, 300, [320, 427]],
    [rotated, 1170, 0, [1280, 1707]],
    [panorama, 120, 120, [1280, 128]],
  ] as const) {
    expect(await sizeOf(await thumbnails.fileFor(picture, { width, height }))).toEqual(wanted)
  }
})

test('shows animations, small pictures and unknown formats without a thumbnail', async () => {
  const { folder, thumbnails, draw } = await openThumbnails()
  const animation = join(folder, '../moving.gif')
  const frames = ['red', 'blue'].map((background) => ({
    create: { width: 400, height: 400, channels: 3 as const, background },
  }))
  const drawn = await Promise.all(frames.map((frame) => sharp(frame).png().toBuffer()))
  await sharp(drawn, { join: { animated: true } }).toFile(animation)
  const unknown = join(folder, '../unknown.jpg')
  await writeFile(unknown, 'no picture')
  // Each takes another way to the same result: the animation has two pages, the unknown file makes
  // reading fail, and 60 pixels are fewer than the 64 wanted.
  for (const path of [animation, unknown, await draw('small.png', 60, 60)]) {
    expect(await thumbnails.fileFor(path, { width: 64, height: 64 })).toBe(path)
  }
  // `fileFor` reads the file's size and time first, outside the code that falls back to the
  // picture, so a missing file is an error.
  await expect(thumbnails.fileFor(join(folder, 'missing.jpg'), { width: 64, height: 64 })).rejects.toThrow(
    'ENOENT',
  )
})

test('draws an SVG as large as it is shown, and gives up on one that takes too long', async () => {
  const { folder, thumbnails } = await openThumbnails()
  const write = async (name: string, content: string) => {
    const path = join(folder, '..', name)
    await writeFile(path, `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9">${content}</svg>`)
    return path
  }
  // The name says PNG, but the content is an SVG. A pixel image of 9 x 9 would come back unchanged
  // for this box, so the 64 x 64 below show that it was drawn.
  const drawing = await write('icon.png', '<circle r="9"/>')
  expect(await pictureSize(drawing)).toEqual({ width: 9, height: 9 })
  expect(await sizeOf(await thumbnails.fileFor(drawing, { width: 64, height: 64 }))).toEqual([64, 64])

  // The line has 19,997 inner corners, and each shows a marker of 9,999 paths: about 200 million
  // in all. The marker is referenced just once, so `isCheapSvg` counts only 10,000 repeated
  // elements and would accept the file.
  const [arrow, line] = ['<path d="M0 0h9v9"/>', 'h1v1'].map((part) => part.repeat(9999))
  const arrows = `<marker id="a">${arrow}</marker><path marker-mid="url(#a)" d="M0 0${line}"/>`
  const endless = await write('endless.svg', arrows)
  const target = join(folder, '../target.webp')
  await expect(drawSvg(endless, target, { width: 64, height: 64 }, 500)).rejects.toThrow()
  await expect(drawSvg(endless, target, { width: 64, height: 64 })).rejects.toThrow('This SVG')
})

test('creates a thumbnail once and again for a changed picture, and deletes it after a month without use', async () => {
  const { folder, thumbnails, draw } = await openThumbnails()
  const box = { width: 100, height: 100 }
  startClockAt('2026-01-31T12:00:00+08:00')
  const lake = await draw('lake.jpg', 800, 800)
  const [first, second] = await Promise.all([thumbnails.fileFor(lake, box), thumbnails.fileFor(lake, box)])
  expect(second).toBe(first)
  const { mtimeMs } = await stat(first)
  expect((await stat(await thumbnails.fileFor(lake, box))).mtimeMs).toBe(mtimeMs)

  // The modification time is part of the thumbnail's name, so the same path now leads to a new
  // file. The old thumbnail stays in the January folder.
  await utimes(lake, 1, 1)
  expect(await thumbnails.fileFor(lake, box)).not.toBe(first)

  // After a power cut, a thumbnail may exist without content.
  const thumbnail = await thumbnails.fileFor(lake, box)
  await writeFile(thumbnail, '')
  expect(await sizeOf(await thumbnails.fileFor(lake, box))).toEqual([112, 112])

  // This use moves the current thumbnail from January's folder to February's. In March, `clear`
  // keeps March and February, so only the outdated thumbnail goes, together with January's folder.
  startClockAt('2026-02-28T12:00:00+08:00')
  await thumbnails.fileFor(lake, box)
  startClockAt('2026-03-01T12:00:00+08:00')
  await thumbnails.clear()
  expect(await readdir(folder)).toEqual(['2026-02'])
  expect(await readdir(join(folder, '2026-02'))).toHaveLength(1)
})

test('creates no thumbnail if no request waits for it any more', async () => {
  const { thumbnails, draw, folder } = await openThumbnails()
  const [lake, hut] = [await draw('lake.jpg', 2000, 1500), await draw('hut.jpg', 2000, 1500)]
  const box = { width: 300, height: 300 }
  const isWanted = () => false
  expect(await thumbnails.fileFor(lake, box, isWanted)).toBe(lake)
  // The folder is only created when a thumbnail is made, so it must still be missing here.
  expect(await readdir(folder).catch(() => [])).toEqual([])
  // Both requests share one pending thumbnail. It is made because one of them still wants it, and
  // the other receives it too.
  const both = await Promise.all([thumbnails.fileFor(hut, box, isWanted), thumbnails.fileFor(hut, box)])
  for (const thumbnail of both) expect(await sizeOf(thumbnail)).toEqual([427, 320])
})

test('keeps the home background that an earlier version has downloaded, because its website may be gone', async () => {
  const cache = await testFolder()
  const link = 'http://gone.test/lake.jpg'
  await mkdir(join(cache, 'web'))
  await writeFile(join(cache, 'web', fileNameOfWebPicture(link)), 'a lake')
  // `Stills` must lie two levels below the cache, because the old file is looked for in
  // `../../web`. It is found before any download starts.
  const path = await new Thumbnails(join(cache, 'CacheImage/Stills')).fileOfWebPicture(link)
  expect(await readFile(path, 'utf8')).toBe('a lake')
})
