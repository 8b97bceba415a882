import { AppHelper } from '#app/bridge/device_facts.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { createMediaFileName } from '#common/records/media/media_file_name.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'

/** Gives media a name if it has none, because the text and the lists of an entry identify media by that name. */
export function ensureMediaName(media: DiaryMedia): DiaryMedia {
  if (mediaKeyOf(media) !== '') return media
  const time = media.fileCreateTime || now()
  const name = createMediaFileName(AppHelper.facts.deviceModel, media.path, time as Instant)
  return withChangedExtraInfo(media, { name })
}
