import { parse } from 'node:path'
import { groupBy } from '#common/collections/group.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { ArchivedFile } from '#core/import/archive/archived_file.ts'
import type { ImportedMedia } from '#core/import/imported_entry.ts'

/** Finds the files that entries name. Two may have one name in different folders: then the folders tell. */
export class FilesByName {
  readonly #byName: ReadonlyMap<string, readonly ArchivedFile[]>
  readonly #byStem: ReadonlyMap<string, readonly ArchivedFile[]>
  readonly #files: readonly ArchivedFile[]
  /** By their names with the folder before it. Some diaries call each picture alike. */
  #byTail: ReadonlyMap<string, readonly ArchivedFile[]> | undefined

  constructor(files: readonly ArchivedFile[]) {
    this.#files = files
    this.#byName = groupBy(files, ({ path }) => fileNameOf(path))
    this.#byStem = groupBy(files, ({ path }) => parse(fileNameOf(path)).name)
  }

  find(named: string): ArchivedFile | undefined {
    const path = named.normalize()
    const found = this.#byName.get(fileNameOf(path)) ?? []
    if (found.length < 2) return found[0]
    this.#byTail ??= groupBy(this.#files, (file) => tailOf(file.path))
    const likely = this.#byTail.get(tailOf(path)) ?? []
    // A way on the phone begins with more folders than the archive has.
    return likely.find((file) => `/${file.path}`.endsWith(`/${path}`)) ?? likely[0] ?? found[0]
  }

  /** The pictures of an entry that names these. */
  pictures(named: readonly string[]): ImportedMedia[] {
    return named.map((path, position) => ({
      name: fileNameOf(path),
      mediaType: 'image',
      position,
      file: this.find(path),
    }))
  }

  /** Some exports turn a.heic into a.jpg, and go on calling it a.heic. */
  findLike(path: string): ArchivedFile | undefined {
    const found = this.find(path)
    if (found || this.#files.length === 0) return found
    const stem = parse(fileNameOf(path.normalize())).name
    return stem === '' ? undefined : this.#byStem.get(stem)?.[0]
  }
}

const tailOf = (path: string) => /[^/]*\/?[^/]*$/.exec(path)?.[0] ?? ''
