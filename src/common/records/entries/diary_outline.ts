import type { Millis } from '#common/time/millis.ts'
import type { Diary } from './diary.ts'

/**
 * What a list knows of an entry before that is drawn: its place among the others, and how large it will be. Ten
 * thousand of these cross the line in a moment, ten thousand whole entries don't.
 */
export interface DiaryOutline
  extends Pick<Diary, 'id' | 'date' | 'time' | 'star' | 'wordCount' | 'imageCount' | 'isCapsule'> {
  /** When its latest comment was written; 0 without one. */
  readonly commentTime: Millis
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
    commentTime: Math.max(0, ...comments.map(({ createTime }) => createTime)) as Millis,
  }),
}
