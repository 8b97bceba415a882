import type { TagPath } from '#common/markdown/tag_line.ts'
import type { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import type { Instant } from '#common/time/instant.ts'
import type { ArchivedFile } from './archive/archived_file.ts'

/** An entry from another app. Missing fields count as empty. */
export interface ImportedEntry {
  readonly id: string
  /**
   * Whether the id was made from the time and the text of the entry, so that it can't belong to a different entry. Ids from
   * other apps may be plain numbers.
   */
  readonly isIdFromText?: boolean
  readonly event: string
  readonly wordCount: number
  readonly time: Instant
  /** Creation time, which tells two entries with the same id apart. If it is missing, the id alone decides. */
  readonly createTime?: Instant
  /** Time of the last change in the other app. The entry's row gets the time of the import instead. */
  readonly changeTime?: Instant
  /** Time of the last change in the other app, if the entry's row keeps this time instead of the time of the import. */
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

/** A tag of an imported entry: its name, wherever it is in the tag tree, or its whole path, as in exports of this app. */
export type ImportedTag = string | TagPath

export interface ImportedMedia {
  /** File name of the media file, or a web link. */
  readonly name: string
  /** Name that the user sees, if it differs from the file name. */
  readonly title?: string | undefined
  readonly mediaType: MediaType
  /** The media file in the archive. Undefined if the archive doesn't contain it. */
  readonly file?: ArchivedFile
  readonly position: number
  readonly extraInfo?: DiaryMediaExtra
  /** File name of the photo, if this is the video of a live photo. */
  readonly videoOf?: string
}

export interface ImportedComment {
  readonly id: string
  readonly comment: string
  readonly time: Instant
  readonly medias?: readonly ImportedMedia[]
}
