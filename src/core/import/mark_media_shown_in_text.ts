import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'

/**
 * Updates which media are shown within the text of an entry after its text was replaced. Those that the new text doesn't
 * contain are shown below it. Otherwise they would be invisible.
 */
export function markMediaShownInText(db: AppDb, id: string, updateTime: Instant): void {
  const [diary] = db.diaryPieceDao.queryDiariesByIds([id])
  if (!diary) return
  const { event, medias } = diary
  const keys = new Map(
    QuillDocumentHelper.embedImages(event).map((key) => [
      findMedia(medias, key) ?? medias.find(({ name }) => name === key),
      key,
    ]),
  )
  for (const media of medias) {
    const { path, extraInfo } = media
    const isInDiary = keys.has(media)
    if (isInDiary === (extraInfo?.isInDiary ?? false)) continue
    const name = keys.get(media) ?? extraInfo?.name ?? ''
    const extra = DiaryMediaExtra.toJsonText({ ...DiaryMediaExtra.of(extraInfo ?? {}), name, isInDiary })
    db.update(diaryMediaTable, { extra, updateTime }, 'path = ?', path)
  }
}
