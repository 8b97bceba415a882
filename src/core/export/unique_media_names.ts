import { basename, parse } from 'node:path'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'

/** Gives each stored path a unique name in one folder. Browsers can't show HEIC, so such a photo gets the name of its JPEG. */
export class UniqueMediaNames {
  readonly #names = new Map<string, string>()
  readonly #taken = new Set<string>()

  nameOf(path: string): string {
    const known = this.#names.get(path)
    if (known) return known
    const wantedName = ImageUtils.isHeicOrHeif(path) ? `${basename(path)}.jpg` : basename(path)
    const { name, ext } = parse(wantedName)
    let uniqueName = wantedName
    for (let count = 2; this.#taken.has(uniqueName.toLowerCase()); count++)
      uniqueName = `${name}_${count}${ext}`
    this.#taken.add(uniqueName.toLowerCase())
    this.#names.set(path, uniqueName)
    return uniqueName
  }

  get paths(): readonly string[] {
    return [...this.#names.keys()]
  }
}
