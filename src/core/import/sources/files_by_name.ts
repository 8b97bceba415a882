import { parse } from 'node:path'
import { groupBy } from '#common/collections/group_by.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { ArchivedFile } from '#core/import/archive/archived_file.ts'
import type { ImportedMedia } from '#core/import/imported_entry.ts'

/**
 * Finds the archived files to which imported entries refer. If several files have the same name, the names of their folders
 * decide.
 */
export class FilesByName {
  readonly #byName: ReadonlyMap<string, readonly ArchivedFile[]>
  readonly #byStem: ReadonlyMap<string, readonly ArchivedFile[]>
  readonly #files: readonly ArchivedFile[]
  /** Archived files by parent folder and name, since some apps give every picture the same name. */
  #byFolderAndName: ReadonlyMap<string, readonly ArchivedFile[]> | undefined

  constructor(files: readonly ArchivedFile[]) {
    this.#files = files
    this.#byName = groupBy(files, ({ path }) => fileNameOf(path))
    this.#byStem = groupBy(files, ({ path }) => parse(fileNameOf(path)).name)
  }

  find(reference: string): ArchivedFile | undefined {
    const path = reference.normalize()
    const found = this.#byName.get(fileNameOf(path)) ?? []
    if (found.length < 2) return found[0]
    this.#byFolderAndName ??= groupBy(this.#files, (file) => folderAndName(file.path))
    const inSameFolder = this.#byFolderAndName.get(folderAndName(path)) ?? []
    // In an entry, the path of a picture may begin with folders of the phone that the archive doesn't have.
    return inSameFolder.find((file) => `/${file.path}`.endsWith(`/${path}`)) ?? inSameFolder[0] ?? found[0]
  }

  /** Returns media for the pictures to which an entry refers. If the archive lacks a picture, its `file` is undefined. */
  pictures(paths: readonly string[]): ImportedMedia[] {
    return paths.map((path, position) => ({
      name: fileNameOf(path),
      mediaType: 'image',
      position,
      file: this.find(path),
    }))
  }

  /** Finds a file even if its extension differs: some exports convert a.heic to a.jpg, but still refer to a.heic. */
  findLike(path: string): ArchivedFile | undefined {
    const found = this.find(path)
    if (found || this.#files.length === 0) return found
    const stem = parse(fileNameOf(path.normalize())).name
    return stem === '' ? undefined : this.#byStem.get(stem)?.[0]
  }
}

const folderAndName = (path: string) => path.split('/').slice(-2).join('/')
