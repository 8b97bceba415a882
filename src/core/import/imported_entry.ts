import type { TagPath } from '#common/markdown/tag_line.ts'
import type { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import type { Instant } from '#common/time/instant.ts'
import type { ArchivedFile } from './archive/archived_file.ts'

/** An entry from another app. A missing field is empty. */
export interface ImportedEntry {
  readonly id: string
  /**
   * Whether the id was made from the time and the text, so that it can't belong to a different entry. Ids of a source may be
   * plain numbers.
   */
  readonly isIdFromText?: boolean
  readonly event: string
  readonly wordCount: number
  readonly time: Instant
  /** Tells two entries with the same id apart. If it is missing, the id alone decides. */
  readonly createTime?: Instant
  /** When the entry was last changed in the other app. Its row gets the time of the import instead. */
  readonly changeTime?: Instant
  /** When the entry was last changed in the other app, for sources whose rows keep this time. */
  readonly updateTime?: Instant
  readonly mood?: string
  readonly weather?: string
  readonly location?: string
  readonly extra?: string
  readonly imageCount?: number
  readonly tags?: readonly ImportedTag[]
  readonly medias?: readonly ImportedMedia[]
  readonly comments?: readonly ImportedComment[]
}

/** The name of a tag, wherever it is in the tag tree. An export of this app has the whole path. */
export type ImportedTag = string | TagPath

export interface ImportedMedia {
  /** File name, or a web link. */
  readonly name: string
  /** The name that the user sees, if the file has another one. */
  readonly title?: string | undefined
  readonly mediaType: MediaType
  /** Undefined if the archive doesn't contain the file. */
  readonly file?: ArchivedFile
  readonly position: number
  readonly extraInfo?: DiaryMediaExtra
  /** For the video of a live photo: the name of the photo. */
  readonly videoOf?: string
}

export interface ImportedComment {
  readonly id: string
  readonly comment: string
  readonly time: Instant
  readonly medias?: readonly ImportedMedia[]
}
