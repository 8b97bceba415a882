/*
 * Puts the photos, sounds and films of a sample diary into one folder and returns a table row for
 * each. The public methods choose a source and a file name, then `#write` makes the file and
 * reports its size for the row. They share a map from each source to the first path written, which
 * lives as long as the instance, and `photo` also advances the random generator it was given.
 */
import { copyFileSync, linkSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { DiaryMediaTableCompanion } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { SeededRandom } from './seeded_random.ts'
import { soundOfRain } from './sound_of_rain.ts'
import type { SamplePhoto } from './written_entries.ts'

const photoFolder = join(import.meta.dirname, 'photos')
const rainSeconds = 12

/**
 * Creates media files in the diary's image folder. Thousands of photos need the space of only a few: each file is written once,
 * and further paths are hard links to it.
 */
export class SampleMedias {
  readonly #folder: string
  readonly #random: SeededRandom
  /**
   * Keyed by source and not by the name in the row: a wide rain photo and the still of the film
   * both come from `rain-wide.webp` and so share one file on disk.
   */
  readonly #firstPaths = new Map<string, string>()

  constructor(folder: string, random: SeededRandom) {
    this.#folder = folder
    this.#random = random
  }

  photo(photo: SamplePhoto, name: string, time: Instant, isInDiary: boolean): DiaryMediaTableCompanion {
    // One draw decides both the file and the dimensions in `extra`. Those are constants and not
    // read from the picture, so the files in `photos` have to match them.
    const isWide = this.#random.isTrue(0.7)
    const source = `${photo}-${isWide ? 'wide' : 'tall'}.webp`
    const path = `${name}.webp`
    const size = this.#write(source, path, (target) => copyFileSync(join(photoFolder, source), target))
    const [width, height] = isWide ? [2048, 1536] : [1536, 2048]
    const extra = DiaryMediaExtra.toJsonText(DiaryMediaExtra.of({ name: path, isInDiary, width, height }))
    return { name: `${photo}.webp`, path, mediaType: 0, size, extra, fileCreateTime: time }
  }

  rain(name: string, time: Instant): DiaryMediaTableCompanion {
    const path = `${name}.wav`
    // The rain is calculated inside the callback, so this happens for the first sound only; later
    // ones are linked.
    const size = this.#write('rain', path, (target) => writeFileSync(target, soundOfRain(rainSeconds)))
    const extra = DiaryMediaExtra.toJsonText(DiaryMediaExtra.of({ name: path }))
    return { name: 'rain.wav', path, mediaType: 2, size, extra, duration: rainSeconds, fileCreateTime: time }
  }

  video(name: string, time: Instant): DiaryMediaTableCompanion {
    const thumbnailPath = `${name}_still.webp`
    this.#write('rain-wide.webp', thumbnailPath, (target) =>
      copyFileSync(join(photoFolder, 'rain-wide.webp'), target),
    )
    const path = `${name}.webm`
    const size = this.#write('rain.webm', path, (target) =>
      copyFileSync(join(photoFolder, 'rain.webm'), target),
    )
    const extra = DiaryMediaExtra.toJsonText(DiaryMediaExtra.of({ name: path, width: 480, height: 360 }))
    return {
      name: 'rain.webm',
      path,
      mediaType: 1,
      thumbnailPath,
      size,
      extra,
      duration: 3,
      fileCreateTime: time,
    }
  }

  /** Writes a media file, or a hard link if the same file was written before. Returns its size in bytes. */
  #write(source: string, name: string, write: (target: string) => void): number {
    const target = join(this.#folder, name)
    const written = this.#firstPaths.get(source)
    // Clears what an earlier run left: `linkSync` fails on an existing path, and copying onto an
    // old hard link would change every path that shares the file. Names must differ within one
    // instance, because deleting a first path would leave later links without their source.
    rmSync(target, { force: true })
    if (written) linkSync(written, target)
    else write(target)
    if (!written) this.#firstPaths.set(source, target)
    return statSync(target).size
  }
}
