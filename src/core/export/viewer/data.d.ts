/** Types of the data in an HTML export, which its web pages read. Paths are relative to `index.html`. */
interface Media {
  readonly path: string
  readonly type: 'image' | 'video' | 'audio' | 'file' | 'livePhoto'
  readonly isRemote: boolean
  readonly isInDiary?: boolean
  /** Key by which the text of an entry refers to this media file. */
  readonly key: string
  readonly name: string
  /** Length of a video or a sound in seconds. */
  readonly duration: number
  /** Width in pixels, or 0 if unknown. */
  readonly width: number
  readonly height: number
  /** Path of the video, if this is a live photo. */
  readonly video?: string
}

interface Entry {
  readonly id: string
  /** Day of the entry: midnight in UTC, in ms since 1970. */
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
  /** Time of day of the entry as text, in the time zone of the device that exported it. */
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
