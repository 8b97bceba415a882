import { existsSync } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/vomo_emoji.ts'
import { copyAtomically } from '#core/files/atomic_files.ts'

/** Lays the mood pictures where those can read them who have no page: what is shown on the phone's home screen. */
export class MoodImageHelper {
  readonly moodImagesDir: string

  constructor(imageFolder: string) {
    this.moodImagesDir = join(imageFolder, 'mood_images')
  }

  /** Copies those that are missing out of the built page. What is there stays: a person may have put it there. */
  async initializeMoodImages(page: string): Promise<void> {
    await mkdir(this.moodImagesDir, { recursive: true })
    for (const path of [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]) {
      const target = join(this.moodImagesDir, basename(path))
      // A mood that fails doesn't keep the others away, and the next start tries again.
      if (!existsSync(target)) await copyAtomically(join(page, path), target).catch(() => {})
    }
  }
}
