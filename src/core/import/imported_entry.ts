import type { TagPath } from '#common/markdown/tag_line.ts'
import type { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import type { Millis } from '#common/time/millis.ts'
import type { ArchivedFile } from './archive/archived_file.ts'

/** An entry as another diary has it. What is left out is empty. */
export interface ImportedEntry {
  readonly id: string
  /** Made from its time and words, so whatever has it is this entry. Those of a source may be mere numbers. */
  readonly hasOwnId?: boolean
  readonly event: string
  readonly wordCount: number
  readonly time: Millis
  /** By it two entries with one id are told apart. Left out where the source doesn't know it, or the id is our own. */
  readonly createTime?: Millis
  /** When it was last changed there, for a row that counts as changed by the import. */
  readonly changeTime?: Millis
  /** The same for a row that keeps that time. */
  readonly updateTime?: Millis
  readonly mood?: string
  readonly weather?: string
  readonly location?: string
  readonly extra?: string
  readonly imageCount?: number
  readonly tags?: readonly ImportedTag[]
  readonly medias?: readonly ImportedMedia[]
  readonly comments?: readonly ImportedComment[]
}

/** A name, whoever bears it here; an export of this diary tells where among the tags it stands. */
export type ImportedTag = string | TagPath

export interface ImportedMedia {
  /** The name of its file, or a link to the web. */
  readonly name: string
  /** As the person knows it, where its file is called otherwise. */
  readonly title?: string | undefined
  readonly mediaType: MediaType
  /** Not there when the archive lacks it. */
  readonly file?: ArchivedFile
  readonly position: number
  readonly extraInfo?: DiaryMediaExtra
  /** For the short film of a living photo: the name of that photo. */
  readonly filmOf?: string
}

export interface ImportedComment {
  readonly id: string
  readonly comment: string
  readonly time: Millis
  readonly medias?: readonly ImportedMedia[]
}
