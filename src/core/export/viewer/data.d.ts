/** The data that an export contains for this viewer. Paths are relative to the page. */
interface Media {
  readonly path: string
  readonly type: 'image' | 'video' | 'audio' | 'file' | 'livePhoto'
  readonly isRemote: boolean
  readonly isInDiary?: boolean
  /** The text of the entry refers to the media file by this key. */
  readonly key: string
  readonly name: string
  /** Length of a video or a sound in seconds. */
  readonly duration: number
  /** Width in pixels, or 0 if unknown. */
  readonly width: number
  readonly height: number
  /** Path of a live photo's video. */
  readonly video?: string
}

interface Entry {
  readonly id: string
  /** Day of the entry, as the time of midnight in UTC. */
  readonly date: number
  readonly time: number
  readonly delta: { insert: unknown; attributes?: Record<string, unknown> }[]
  readonly mood: string
  readonly moodIsAsset: boolean
  readonly weather: string
  readonly location: string
  readonly star: number
  readonly medias: Media[]
  readonly tags: string[]
  readonly wordCount: number
  readonly imageCount: number
  readonly createTime: number
  readonly updateTime: number
  /** Time of day of the entry, in the time zone in which it was exported. */
  readonly clock: string
  readonly comments: { readonly text: string; readonly when: string; readonly medias: Media[] }[]
}

interface Window {
  readonly DIARY_DATA: Entry[]
  readonly TAGS_DATA: { readonly id: string; readonly name: string; readonly fullTag: string }[]
  readonly CONFIG_DATA: {
    readonly appName: string
    readonly exportTime: number
    readonly exportTimeFormatted: string
    readonly diaryCount: number
    readonly version: string
  }
}
