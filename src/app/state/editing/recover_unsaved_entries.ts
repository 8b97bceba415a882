import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { PageHandover } from '#app/bridge/page_handover.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { commonText } from '#common/body/merge_bodies.ts'
import { type Editing, edit, lostFromText } from '#common/editing/editing.ts'
import { pendingChanges } from '#common/editing/pending_changes.ts'
import { reconstructSaveResult } from '#common/editing/reconstruct_save_result.ts'
import { errorText } from '#common/errors/error_text.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf, sameMedia } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { DiaryDraftHelper } from './diary_draft_helper.ts'
import { EditSession, unsavedEntryKey } from './edit_session.ts'

/**
 * Saves what other pages could not before they ended, also of those that end only while this one lives. What fails once
 * more waits for the next start. `tell` hears which entry has come into the diary.
 */
export const recoverUnsavedEntries = (tell: (id: string) => void): Promise<void> =>
  PageHandover.whenLeft(unsavedEntryKey, async (text) => {
    try {
      const kept: Editing = JSON.parse(text)
      await save(kept)
      tell(kept.diary.id)
      return true
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.saveFailed(errorText(error)))
      return false
    }
  })

async function save(kept: Editing): Promise<void> {
  // It may have been on its way when the page ended.
  const unanswered = kept.unanswered ?? pendingChanges(kept, now()) ?? null
  const nobody = { changed() {}, saved: DiaryDraftHelper.clearAfter, failed() {} }
  // What was meant for the text and hasn't come to stand there is seen below it when the entry is opened again.
  const editing = { ...(await withoutGoneFiles(kept)), unanswered, meant: [] }
  await new EditSession(await withoutDeletions(editing), nobody).leave()
}

/** More than somebody takes back while they write. */
const longPiece = 40

/**
 * A browser brings its storage to the disk seconds late. After a power cut it can tell of a text that was cut out for a moment
 * and put in again. So what is found here deletes no photo and no long piece. Where the entry has gone on since, it adds the words
 * that are not there, and deletes none.
 */
async function withoutDeletions(editing: Editing): Promise<Editing> {
  const { diary, stored } = editing
  const found = stored && (await retryCall(() => core.diaryPieceDao.queryDiaryById(diary.id)))
  if (!found || reconstructSaveResult(editing, found)) return editing
  const lost = lostFromText(editing)
  const isHere = (media: DiaryMedia) => diary.medias.some((own) => sameMedia(own, media) && !lost.has(own))
  const hasGoneOn = found.updateTime !== stored.updateTime
  const event = hasGoneOn
    ? commonText(diary.event, found.event)
    : commonText(stored.event, diary.event, longPiece)
  return { ...editing, stored: { ...stored, event, medias: stored.medias.filter(isHere) } }
}

/** What was picked waits for some days only. The words are saved all the same. */
async function withoutGoneFiles(editing: Editing): Promise<Editing> {
  const waiting = editing.diary.medias.filter((media) => editing.waiting.includes(mediaKeyOf(media)))
  const found = await Promise.all(waiting.map(({ path }) => retryCall(() => core.media.whereIs(path))))
  const medias = waiting.filter(({ path }, index) => !isWebLink(path) && found[index]?.size === null)
  if (medias.length > 0) ToastHelper.showToast(S.photoAddFailed)
  return edit(editing, { kind: 'remove media', medias })
}
