import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { untilAnswered } from '#app/bridge/until_answered.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { Editing } from '#common/editing/editing.ts'
import { toStore } from '#common/editing/to_store.ts'
import { errorWords } from '#common/errors/error_words.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { DiaryDraftHelper } from './diary_draft_helper.ts'
import { KeptWriting } from './kept_writing.ts'
import { Writing } from './writing.ts'

/**
 * Saves what other pages could not before they ended, also of those that end only while this one lives. What fails once
 * more waits for the next start.
 */
export async function saveKeptWriting(): Promise<void> {
  const tell = (error: unknown) => {
    BugHelper.report(error)
    ToastHelper.showToast(S.saveFailed(errorWords(error)))
  }
  await Promise.all(KeptWriting.names().map((name) => KeptWriting.whenLeft(name, save).catch(tell)))
}

async function save(kept: Editing): Promise<void> {
  // It may have been on its way when the page ended.
  const unanswered = kept.unanswered ?? toStore(kept, now()) ?? null
  const nobody = { changed() {}, saved: DiaryDraftHelper.clearAfter, failed() {} }
  await new Writing({ ...(await withWholeFiles(kept)), unanswered }, nobody).leave()
}

/** Of some photos only the beginning had come when their page ended. */
async function withWholeFiles(editing: Editing): Promise<Editing> {
  const waiting = editing.diary.medias.filter((media) => editing.waiting.includes(mediaKeyOf(media)))
  const found = await Promise.all(waiting.map(({ path }) => untilAnswered(() => core.media.whereIs(path))))
  const broken = waiting.filter(({ size }, index) => found[index]?.size !== size)
  if (broken.length > 0) ToastHelper.showToast(S.photoAddFailed)
  const medias = editing.diary.medias.filter((media) => !broken.includes(media))
  const keys = broken.map(mediaKeyOf)
  return {
    ...editing,
    diary: { ...editing.diary, medias },
    waiting: editing.waiting.filter((key) => !keys.includes(key)),
  }
}
