import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { WorkForNextPage } from '#app/bridge/work_for_next_page.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { commonText, findMergeBase } from '#common/body/concurrent_edits/merge_bodies.ts'
import { applyEdit, type Editing } from '#common/editing/editing.ts'
import { entryToSave } from '#common/editing/entry_to_save.ts'
import { recoverLostSaveResult, toSaveResult } from '#common/editing/recover_lost_save_result.ts'
import { RecoverableUnsavedEntry } from '#common/editing/recoverable_unsaved_entry.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { EditSession, unsavedEntryWorkKind } from './edit_session.ts'
import { DiaryDraftHelper } from './legacy_draft.ts'

/**
 * Saves entries that other pages couldn't save before they ended. Waits for pages that are still open. If a save fails again,
 * the entry is kept for the next start. `onRecovered` is called with the id of each saved entry.
 */
export const recoverUnsavedEntries = (onRecovered: (id: string) => void): Promise<void> =>
  WorkForNextPage.resumeWork(unsavedEntryWorkKind, async (text) => {
    try {
      const unsaved = RecoverableUnsavedEntry.fromString(text)
      await save(unsaved)
      onRecovered(unsaved.diary.id)
      return true
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.saveFailed(localizedErrorText(error)))
      return false
    }
  })

async function save({ isFinal = false, ...left }: RecoverableUnsavedEntry): Promise<void> {
  // The page may have ended during this save. Then nobody knows whether the core has executed it.
  const unconfirmedSave = left.unconfirmedSave ?? entryToSave(left, now()) ?? null
  const noListener = { changed() {}, saved: DiaryDraftHelper.clearAfter, failed() {} }
  // Photos that were added for the text but aren't in it yet must stay in the entry. They appear below the text when the entry
  // is opened again.
  const editing = { ...(await withoutMissingFiles(left)), unconfirmedSave, keysNotYetInText: [] }
  await new EditSession(await withoutDeletions(editing, isFinal), noListener).leave()
}

/**
 * Longest piece of text, in characters, that a recovery may delete. Users rarely delete more than this and restore it while
 * they write.
 */
const maxDeletion = 40

/**
 * Browsers write their storage to the disk with a delay of seconds. After a power cut, it can contain a moment in which a text
 * was cut out that was pasted again later. So a recovery never deletes a photo or a long piece of text. If the entry has been
 * changed since, the recovery only adds missing text and deletes nothing.
 *
 * The final state of a page that was closed normally can't be such an earlier moment. If the entry hasn't been changed since,
 * its deletions are kept: the user may have deleted much while the core wasn't running.
 */
async function withoutDeletions(editing: Editing, isFinal: boolean): Promise<Editing> {
  const { diary, stored } = editing
  const found = stored && (await retryCall(() => core.diaryPieceDao.queryDiaryById(diary.id)))
  if (!found || recoverLostSaveResult(editing, found)) return editing
  const wasChanged = found.updateTime !== stored.updateTime
  if (isFinal && !wasChanged) return editing
  const event = wasChanged
    ? findMergeBase(diary.event, found.event)
    : commonText(stored.event, diary.event, maxDeletion)
  const missing = toSaveResult(diary, found).medias.slice(diary.medias.length)
  return {
    ...editing,
    diary: { ...diary, medias: [...diary.medias, ...missing] },
    // A save leaves out media whose keys are in this list but not in the text.
    keysEverInText: editing.keysEverInText.filter((key) => !findMedia(found.medias, key)),
    stored: { ...stored, event },
  }
}

/** Picked files are only kept for some days. If they are gone, the text is still saved. */
async function withoutMissingFiles(editing: Editing): Promise<Editing> {
  const uncopied = editing.diary.medias.filter((media) => editing.uncopiedKeys.includes(mediaKeyOf(media)))
  const found = await Promise.all(uncopied.map(({ path }) => retryCall(() => core.media.locate(path))))
  const medias = uncopied.filter(({ path }, index) => !isWebLink(path) && found[index]?.size === null)
  if (medias.length > 0) ToastHelper.showToast(S.photoAddFailed)
  return applyEdit(editing, { kind: 'remove media', medias })
}
