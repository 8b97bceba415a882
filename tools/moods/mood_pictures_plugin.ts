import sharp from 'sharp'
import type { Plugin } from 'vite'
import { VomoEmoji, VomoMapleEmoji } from '../../src/common/records/moods/mood_image_paths.ts'
import { drawMood } from './draw_mood.ts'

/** Width and height of the mood pictures in px. They are shown at up to 64 points, so they are sharp on every phone. */
const size = 256

/** A Vite plugin that adds the mood pictures to the page, under the paths that entries store. */
export function moodPicturesPlugin(): Plugin {
  return {
    name: 'mood-pictures',
    async generateBundle() {
      const paths = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]
      const draw = (path: string) =>
        sharp(Buffer.from(drawMood(path)), { density: (72 * size) / 64 })
          .png({ palette: true })
          .toBuffer()
      const pictures = await Promise.all(
        paths.map(async (fileName) => ({ fileName, source: await draw(fileName) })),
      )
      for (const picture of pictures) this.emitFile({ type: 'asset', ...picture })
    },
  }
}
