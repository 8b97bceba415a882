import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { Repair } from '#common/jobs/repair_job.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { Millis } from '#common/time/millis.ts'

/** Where a stored medium lies on this device. */
export interface StoredFile {
  readonly path: string
  /** Null when there is no such file. */
  readonly size: number | null
}

export interface RepairedThumbnails {
  readonly found: number
  /** The stored paths of films that need a new one. */
  readonly withoutStill: readonly string[]
}

export interface MediaApi {
  /** Makes media of chosen files, in their order, each with a storage name of its own. */
  describe(files: readonly ChosenFile[]): Promise<DiaryMedia[]>
  /** Takes the film out of a photo that carries one, so that it can be played. An ordinary photo stays as it is. */
  processAsLivePhoto(media: DiaryMedia): Promise<DiaryMedia>
  /** One file again, as cameras make it. Null when a part is missing, or nobody knows where in the film the picture is. */
  mergeLivePhoto(media: DiaryMedia): Promise<string | null>
  /**
   * Copies a picked file into the image folder and answers the media as it is to be stored; the day of `time` becomes a
   * part of its name. A web link, and what is stored already, comes back as it went in. Said twice of the same media
   * with the same owner it makes one copy. `PhotosToPrepare` goes on with it, unless nobody has said yet whether it moves.
   */
  saveToLocal(media: DiaryMedia, time: Millis): Promise<DiaryMedia>
  whereIs(path: string): Promise<StoredFile>
  /** Finds the stills of films that earlier versions kept elsewhere. */
  repairStills(): Promise<RepairedThumbnails>
  /** The stored paths of films that never had a still. */
  filmsWithoutStill(): Promise<string[]>
  /** The new still of a stored film, as a picked file. */
  giveStill(film: string, still: string): Promise<void>
  /** Begins with a repair: `repairJob`. `unsaved` are the texts that the page keeps of what the diary doesn't have yet. */
  repair(repair: Repair, unsaved: readonly string[]): void
  /** Begins with the small copies of all pictures that have none: `compressJob`. */
  compressAll(): void
  /**
   * Keeps a picked picture to stand behind the home page, and answers its path below the data root. A web link, and what
   * is kept already, comes back as it went in.
   */
  saveHomeBackground(path: string): Promise<string>
  /** Makes a chosen photo a picture for the person, and answers its name in the avatar folder. */
  saveAvatar(path: string): Promise<string>
  /** Other pictures than those of the avatar folder stay. */
  deleteAvatar(path: string): Promise<void>
}
