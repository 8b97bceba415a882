import { join } from 'node:path'
import sharp from 'sharp'
import type { Plugin } from 'vite'

/** The photographs of the sample entries, by the numbers that these know them by. */
const examples = { 2: 'pier-wide', 3: 'lake-wide', 4: 'maple-tall', 5: 'cat-wide' }

/** The days of a calendar that is only shown, in their order. */
const days = ['lake', 'coffee', 'pier', 'path', 'persimmon', 'stars']

/** Puts them into the built page: the first as large as a card on any phone, the others as a day. */
export function examplePictures(): Plugin {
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
