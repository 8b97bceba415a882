import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { PageMemory } from '#app/bridge/page_memory.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { Editing } from '#common/editing/editing.ts'
import { toStore } from '#common/editing/to_store.ts'
import { errorWords } from '#common/errors/error_words.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { KeptWriting } from './kept_writing.ts'
import { Writing } from './writing.ts'

/** Saves what an earlier page could not before it ended. What fails once more waits for the next start. */
export async function saveKeptWriting(): Promise<void> {
  for (const name of await KeptWriting.left()) {
    try {
      const kept: Editing = JSON.parse(PageMemory.get(name) ?? '')
      // It may have been on its way when the page ended.
      const unanswered = kept.unanswered ?? toStore(kept, now()) ?? null
      const nobody = { changed() {}, saved() {}, failed() {} }
      await new Writing({ ...(await withWholeFiles(kept)), unanswered }, nobody).leave()
      PageMemory.drop(name)
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.saveFailed(errorWords(error)))
    }
  }
}

/** Of some photos only the beginning had come when their page ended. */
async function withWholeFiles(editing: Editing): Promise<Editing> {
  const waiting = editing.diary.medias.filter((media) => editing.waiting.includes(mediaKeyOf(media)))
  const found = await Promise.all(waiting.map(({ path }) => core.media.whereIs(path)))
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
