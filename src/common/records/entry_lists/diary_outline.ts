import type { Diary } from '#common/records/entries/diary.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * What a list must know of an entry before drawing it: its position in the list, and how large it will be. Ten thousand of
 * these can be sent to the page quickly, ten thousand whole entries can't.
 */
export interface DiaryOutline
  extends Pick<Diary, 'id' | 'date' | 'time' | 'star' | 'wordCount' | 'imageCount' | 'isCapsule'> {
  /** Time of the latest comment, or 0 without comments. */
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
