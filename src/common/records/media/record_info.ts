import { fileNameOf } from '#common/files/file_name_of.ts'
import { integer, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { DiaryMedia } from './diary_media.ts'

const audioRecordStates = ['none', 'recording', 'paused', 'completed'] as const

/** An audio recording, while it runs and when it is finished. */
export const RecordInfo = record('RecordInfo', {
  path: text().default(''),
  /** In whole seconds. A second that a pause has interrupted doesn't count. */
  duration: integer().default(0),
  state: oneOf(audioRecordStates).default('none'),
})

export type RecordInfo = ReturnType<typeof RecordInfo.of>

/** Returns a recording as media of an entry. */
export function recordedMedia({ path, duration }: Pick<RecordInfo, 'path' | 'duration'>): DiaryMedia {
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
