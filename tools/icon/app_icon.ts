import { join } from 'node:path'
import sharp from 'sharp'
import type { Plugin } from 'vite'

const size = 512

/** Puts the diary's sign into the built page as a picture: not every device draws the drawing itself. */
export function appIcon(): Plugin {
  return {
    name: 'app-icon',
    async generateBundle() {
      const file = join(import.meta.dirname, '../../src/app/theme/icon.svg')
      const source = await sharp(file, { density: (72 * size) / 96 })
        .resize(size)
        .png()
        .toBuffer()
      this.emitFile({ type: 'asset', fileName: 'assets/images/icon.png', source })
    },
  }
}
