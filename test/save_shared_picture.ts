import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import type { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

/** Colours by which tests find parts of a picture. The app itself doesn't use them. */
export const markerColours = ['#00c8ff', '#0014ff', '#00ff50', '#b400ff', '#ffff00'] as const

/** Saves the picture that a page shows for sharing, and returns the content of the file. */
export async function saveSharedPicture(diary: RunningDiary, person: Person): Promise<Buffer> {
  const album = join(diary.home, 'album')
  const before = new Set(await readdir(album).catch(() => []))
  await person.page.getByRole('button', { name: 'Save', exact: true }).click()
  await person.sees('Save success')
  await person.seesNoMore('Save success')
  const [name = ''] = (await readdir(album)).filter((file) => !before.has(file))
  return readFile(join(album, name))
}

/** Opens a picture of any size. By default, the image library refuses very large ones. */
export const openPicture = (picture: Buffer) => sharp(picture, { limitInputPixels: false })

/** Returns for each marker colour how many pixels of the picture have about that colour. */
export async function countMarkerPixels(picture: Buffer): Promise<number[]> {
  const points = await openPicture(picture).removeAlpha().raw().toBuffer()
  const wanted = markerColours.map((colour) => Number.parseInt(colour.slice(1), 16))
  const counts = wanted.map(() => 0)
  for (let at = 0; at < points.length; at += 3) {
    const [red = 0, green = 0, blue = 0] = [points[at], points[at + 1], points[at + 2]]
    // Skips grey pixels, which most of the picture consists of.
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
