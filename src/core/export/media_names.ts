import { basename, parse } from 'node:path'
import { ImageUtils } from '#common/pictures/image_utils.ts'

/** Gives each stored path a name in one folder. Browsers can't draw HEIC, so such a photo gets the name of its JPEG. */
export class MediaNames {
  readonly #names = new Map<string, string>()
  readonly #taken = new Set<string>()

  nameOf(path: string): string {
    const known = this.#names.get(path)
    if (known) return known
    const own = ImageUtils.isHeicOrHeif(path) ? `${basename(path)}.jpg` : basename(path)
    const { name, ext } = parse(own)
    let free = own
    for (let count = 2; this.#taken.has(free.toLowerCase()); count++) free = `${name}_${count}${ext}`
    this.#taken.add(free.toLowerCase())
    this.#names.set(path, free)
    return free
  }

  get paths(): readonly string[] {
    return [...this.#names.keys()]
  }
}
