import { KVHelper } from '#app/bridge/kv_helper.ts'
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

  /** Once the entry itself is stored. */
  clear(): void {
    if (KVHelper.get(key)) void KVHelper.put(key, '')
  },
}
