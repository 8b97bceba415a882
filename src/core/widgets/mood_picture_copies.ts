import { existsSync } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { copyAtomically } from '#core/files/atomic_files.ts'

/**
 * Copies the mood pictures into the image folder. Widgets on the phone's home screen need them there, because they can't read
 * the files of the page.
 */
export class MoodImageHelper {
  readonly moodImagesDir: string

  constructor(imageFolder: string) {
    this.moodImagesDir = join(imageFolder, 'mood_images')
  }

  /** Copies missing mood pictures from the built page. Existing files stay, because the user may have replaced them. */
  async initializeMoodImages(page: string): Promise<void> {
    await mkdir(this.moodImagesDir, { recursive: true })
    for (const path of [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]) {
      const target = join(this.moodImagesDir, basename(path))
      // If one picture fails, the others are still copied, and the next start tries again.
      if (!existsSync(target)) await copyAtomically(join(page, path), target).catch(() => {})
    }
  }
}
