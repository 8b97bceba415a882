import { KVHelper } from '#app/bridge/kv_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryDraft } from '#common/records/entries/diary_draft.ts'

const key = 'diary_draft'

/** An entry that an earlier version of the diary had begun and not saved. */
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

  /** An entry is stored now. It may be the one that has taken the draft in, with the time at which that was begun. */
  clearAfter({ createTime }: Pick<Diary, 'createTime'>): void {
    if (DiaryDraftHelper.get()?.diary.createTime === createTime) DiaryDraftHelper.clear()
  },

  clear(): void {
    void KVHelper.put(key, '')
  },
}
