import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryMedia } from './diary_media.ts'

/** State of an audio recording, both while it runs and when it is finished. */
export interface RecordInfo {
  readonly path: string
  /** Duration of the recording in whole seconds. A second that a pause has interrupted doesn't count. */
  readonly duration: number
  readonly state: 'none' | 'recording' | 'paused' | 'completed'
}

/** Converts an audio recording to media that can be added to an entry. */
export function mediaOfRecording({ path, duration }: Pick<RecordInfo, 'path' | 'duration'>): DiaryMedia {
  return DiaryMedia.of({
    name: fileNameOf(path),
    path,
    mediaType: 'audio',
    duration,
    thumbnailPath: null,
    diary: null,
    comment: null,
    extraInfo: null,
  })
}
