import { readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect } from 'vitest'
import { TimeHelper } from '#common/time/time_helper.ts'
import { test as journey } from './journey.ts'
import { type Written, writtenBefore } from './written_before.ts'

/** Nothing in the diary itself has these. */
const colours = ['#00c8ff', '#0014ff', '#00ff50', '#b400ff', '#ffff00']

interface Share {
  /** Opens the diary with these entries of today, and the picture of the first one. */
  opens(...entries: readonly Written[]): Promise<void>
  /** Saves the picture that is open, and answers it. */
  saves(): Promise<Buffer>
}

const test = journey.extend<{ share: Share }>({
  share: async ({ diary, person }, use) => {
    const album = join(diary.home, 'album')
    await use({
      async opens(...entries) {
        const date = TimeHelper.getUtcDate()
        await writtenBefore(
          diary,
          entries.map((entry) => ({ date, ...entry })),
        )
        await person.reloads()
        await person.page
          .locator('article', { hasText: entries[0]?.words.slice(0, 20) })
          .click({ button: 'right', position: { x: 9, y: 9 } })
        await person.taps('Share')
        await person.sees('via CalvorinDiary')
      },
      async saves() {
        const before = new Set(await readdir(album).catch(() => []))
        await person.taps('Save')
        await person.sees('Save success')
        await person.seesNoMore('Save success')
        const [name = ''] = (await readdir(album)).filter((file) => !before.has(file))
        return readFile(join(album, name))
      },
    })
  },
})

/** How many pixels of a picture have about each of these colours. */
async function pixelsOf(picture: Buffer): Promise<number[]> {
  const points = await sharp(picture, { limitInputPixels: false }).removeAlpha().raw().toBuffer()
  const wanted = colours.map((colour) => Number.parseInt(colour.slice(1), 16))
  const counts = colours.map(() => 0)
  for (let at = 0; at < points.length; at += 3) {
    const [red = 0, green = 0, blue = 0] = [points[at], points[at + 1], points[at + 2]]
    // Most of it is grey.
    if (Math.abs(red - green) + Math.abs(green - blue) < 40) continue
    const found = wanted.findIndex(
      (colour) =>
        Math.abs((colour >> 16) - red) < 12 &&
        Math.abs(((colour >> 8) & 255) - green) < 12 &&
        Math.abs((colour & 255) - blue) < 12,
    )
    if (found >= 0) counts[found] = (counts[found] ?? 0) + 1
  }
  return counts
}

test('an entry leaves whole, with every photo, however tall its picture is', async ({ share }) => {
  const words = Array.from({ length: 850 }, (_, line) => `The lake was there again, ${line}.`).join('\n')
  await share.opens({ id: 'lake', words, photos: colours })
  const picture = await share.saves()
  const { width, height = 0 } = await sharp(picture, { limitInputPixels: false }).metadata()
  expect(width).toBe(390 * 3)
  // More rows than a canvas has.
  expect(height).toBeGreaterThan(65_536)
  expect(Math.min(...(await pixelsOf(picture)))).toBeGreaterThan(90_000)
})

test('nobody reads a blurred entry in its picture, and what could not be saved was not', async ({
  diary,
  person,
  share,
}) => {
  await share.opens({ id: 'secret', words: 'She told me where the key lies.', blur: true, photos: colours })
  const [one, other] = [await share.saves(), await share.saves()]
  // The letters below the blur are others each time: whoever tries words finds none.
  expect(one.equals(other)).toBe(false)
  expect(Math.max(...(await pixelsOf(one)))).toBeLessThan(100)

  await rm(join(diary.home, 'album'), { recursive: true })
  await writeFile(join(diary.home, 'album'), 'no folder')
  await person.taps('Save')
  await person.sees('Failed to share image')
  expect(await readdir(join(diary.home, 'tmp/picked'))).toEqual([])
})
