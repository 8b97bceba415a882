import { AppHelper } from '#app/bridge/app_helper.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { mediaFileName } from '#common/records/media/media_file_name.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'

/** Whatever is added needs a name of its own: the entry's text and its lists know it by that. */
export function withMediaKey(media: DiaryMedia): DiaryMedia {
  if (mediaKeyOf(media) !== '') return media
  const time = media.fileCreateTime || now()
  const name = mediaFileName(AppHelper.facts.deviceModel, media.path, time as Millis)
  return withExtra(media, { name })
}
