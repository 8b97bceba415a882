import { join } from 'node:path'
import sharp from 'sharp'
import type { Plugin } from 'vite'

/** The photos of the example entries, by their numbers in the stored paths. */
const examples = { 2: 'pier-wide', 3: 'lake-wide', 4: 'maple-tall', 5: 'cat-wide' }

/** The photos of an example calendar, in the order of its days. */
const days = ['lake', 'coffee', 'pier', 'path', 'persimmon', 'stars']

/**
 * A Vite plugin that adds photos for example entries and calendars to the page. Photos for entries are as wide as a card,
 * photos for calendars as small as a day.
 */
export function settingsPreviewPhotosPlugin(): Plugin {
  return {
    name: 'example-pictures',
    async generateBundle() {
      for (const [number, photo] of Object.entries(examples)) {
        const file = join(import.meta.dirname, 'photos', `${photo}.webp`)
        const source = await sharp(file).resize({ width: 1024 }).jpeg({ quality: 80 }).toBuffer()
        this.emitFile({ type: 'asset', fileName: `assets/example/${number}.jpeg`, source })
      }
      for (const [index, photo] of days.entries()) {
        const file = join(import.meta.dirname, 'photos', `${photo}-wide.webp`)
        const source = await sharp(file).resize({ width: 160, height: 160 }).jpeg({ quality: 80 }).toBuffer()
        this.emitFile({ type: 'asset', fileName: `assets/example/small/${index + 1}.jpeg`, source })
      }
    },
  }
}
