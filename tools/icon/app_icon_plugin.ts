import { readdir } from 'node:fs/promises'
import { join, parse } from 'node:path'
import sharp from 'sharp'
import type { Plugin } from 'vite'

const size = 512
const drawings = join(import.meta.dirname, '../../src/app/theme/icons')

/** A Vite plugin that adds the app icons to the page as PNG files, because not every device can display SVG icons. */
export function appIconPlugin(): Plugin {
  return {
    name: 'app-icon',
    async generateBundle() {
      for (const file of await readdir(drawings)) {
        const source = await sharp(join(drawings, file), { density: (72 * size) / 96 })
          .resize(size)
          .png()
          .toBuffer()
        this.emitFile({ type: 'asset', fileName: `assets/images/launcher_${parse(file).name}.png`, source })
      }
    },
  }
}
