import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { DiaryPieceTagRelData } from '#common/tables/entry_tag_link_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { Diary } from './diary.ts'
import { DiaryExtra } from './place_and_unknown_fields.ts'

export const DiaryPieceDataMapper = {
  /**
   * Converts a row of the database to an entry. Media, comments and links to tags are missing, because they are read from their
   * own tables.
   */
  toModel: (row: DiaryPieceData): Diary => Diary.of({ ...row, extra: DiaryExtra.fromDbJson(row.extra) }),
}

export const DiaryMapper = {
  toData: ({ extra, medias, comments, rels, initEditTagId, ...columns }: Diary): DiaryPieceData => ({
    ...columns,
    extra: DiaryExtra.toDbJson(extra),
    thought: '',
  }),

  /** Returns the date and time that are shown for an entry. `date` is the day; only the time of day is taken from `time`. */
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
