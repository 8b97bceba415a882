import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entries/diary_outline.ts'

export interface DiaryDetailContent {
  /** The entries between which the person turns pages. */
  readonly diaries: readonly DiaryOutline[]
  /** The one that is open. */
  readonly id: string
}

/** The entry that is open on a page of its own, and its neighbours there. */
export class DiaryDetail extends Notifier<DiaryDetailContent | null> {
  build(): DiaryDetailContent | null {
    return null
  }

  /** Opens an entry between its neighbours in the list where the person has touched it. */
  async initDiary(diary: Diary, _type: DiariesType = 'other'): Promise<void> {
    this.state = { diaries: [DiaryOutline.of(diary)], id: diary.id }
  }
}

export const diaryDetailProvider = notifierProvider('diaryDetailProvider', () => new DiaryDetail())
