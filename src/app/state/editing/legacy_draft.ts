import { KVHelper } from '#app/bridge/kv_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryDraft } from '#common/records/legacy/diary_draft.ts'

const key = 'diary_draft'

/** An unsaved entry that an earlier app version has stored. */
export const DiaryDraftHelper = {
  get(): DiaryDraft | undefined {
    const text = KVHelper.get(key)
    if (typeof text !== 'string' || text === '') return undefined
    try {
      return DiaryDraft.salvage(text).record
    } catch {
      return undefined
    }
  },

  /**
   * Called when an entry was saved. If the entry was created from the draft, both have the same creation time, and the draft is
   * removed.
   */
  clearAfter({ createTime }: Pick<Diary, 'createTime'>): void {
    if (DiaryDraftHelper.get()?.diary.createTime === createTime) DiaryDraftHelper.clear()
  },

  clear(): void {
    void KVHelper.put(key, '')
  },
}
