import type { Diary } from '#common/records/entries/diary.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Answer } from './answer.ts'

/**
 * Every page, sheet and panel that opens by its name: what it is asked with, and what it answers. `root/pages.tsx` says
 * for each name what is drawn.
 */
export interface Pages {
  /** A new entry, or one that there is. Answers when its page has closed. */
  editDiary(request?: EditRequest): Answer
  /** `DiaryDetail.initDiary` opens it, with the entry that it is to show. */
  goDiaryDetailPage(): Answer
  goGallery(): Answer
  goLocale(): Answer
  /** To where the app is rated, outside of the diary. */
  goReview(): void
  /** `SearchInfoState` opens it. */
  goSearch(): Answer
  goSettings(): Answer
  goThemeSettings(): Answer
  goTrashPage(): Answer
  pickColor(color: number): Answer<number>
  pickTagColor(color: number): Answer<number>
  /** Gets the ids of those that are chosen already. An empty answer means none; null, that all stays as it was. */
  selectTag(chosen: readonly string[]): Answer<readonly Tag[]>
}

export interface NewDiary {
  /** Left out, it is today, and tomorrow for a time capsule. */
  readonly date?: DayMs | undefined
  readonly isCapsule?: boolean
  /** The tag that it begins with. */
  readonly tagId?: string
}

export interface EditRequest extends NewDiary {
  readonly diary?: Diary
}
