/** What an export tells its viewer. Paths lead on from the page. */
interface Media {
  readonly path: string
  readonly type: 'image' | 'video' | 'audio' | 'file' | 'livePhoto'
  readonly isRemote: boolean
  readonly isInDiary?: boolean
  /** By it the entry's words know it. */
  readonly key: string
  readonly name: string
  /** In seconds. */
  readonly duration: number
  /** 0 where nobody has looked. */
  readonly width: number
  readonly height: number
  /** Of a living photo. */
  readonly film?: string
}

interface Entry {
  readonly id: string
  /** Midnight in UTC. */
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
  /** The time of day as the writer's clock had it, wherever the reader is. */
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
