import type { Diary } from '#common/records/entries/diary.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * The few values of an entry that a list needs before it draws the entry, to find its position and estimate its height. The
 * core can quickly send ten thousand of these to the page, but not ten thousand whole entries.
 */
export interface DiaryOutline
  extends Pick<Diary, 'id' | 'date' | 'time' | 'star' | 'wordCount' | 'imageCount' | 'isCapsule'> {
  /** Time of the entry's latest comment, or 0 if it has no comments. */
  readonly commentTime: Instant
}

export const DiaryOutline = {
  of: ({ id, date, time, star, wordCount, imageCount, isCapsule, comments }: Diary): DiaryOutline => ({
    id,
    date,
    time,
    star,
    wordCount,
    imageCount,
    isCapsule,
    commentTime: Math.max(0, ...comments.map(({ createTime }) => createTime)) as Instant,
  }),
}
