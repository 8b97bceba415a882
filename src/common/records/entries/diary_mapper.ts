import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { DiaryPieceTagRelData } from '#common/tables/entry_tag_link_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { Diary } from './diary.ts'
import { DiaryExtra } from './diary_extra.ts'

export const DiaryPieceDataMapper = {
  /** Returns the entry without media, comments and tag links, which are read from their own tables. */
  toModel: (row: DiaryPieceData): Diary => Diary.of({ ...row, extra: DiaryExtra.fromDbJson(row.extra) }),
}

export const DiaryMapper = {
  toData: ({ extra, medias, comments, rels, initEditTagId, ...columns }: Diary): DiaryPieceData => ({
    ...columns,
    extra: DiaryExtra.toDbJson(extra),
    thought: '',
  }),

  /** Returns the instant that is shown for an entry: its day, with the time of day of `time`. */
  datetime({ date, time }: Pick<Diary, 'date' | 'time'>): Instant {
    const day = new Date(date)
    const clock = new Date(time)
    return new Date(
      day.getUTCFullYear(),
      day.getUTCMonth(),
      day.getUTCDate(),
      clock.getHours(),
      clock.getMinutes(),
      clock.getSeconds(),
      clock.getMilliseconds(),
    ).getTime() as Instant
  },
}

export const DiaryPieceTagRelDataMapper = {
  toModel: (row: DiaryPieceTagRelData): DiaryTagRel => DiaryTagRel.of({ ...row, diaryId: row.pieceId }),
}
