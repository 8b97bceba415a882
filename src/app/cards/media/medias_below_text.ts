import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'

/** What stands below an entry's words, and not among them. */
export const mediasBelowText = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(DiaryMedia.isNotInDiary)

/** What can be a card's cover: wherever it stands in the entry. */
export const coverCandidates = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(({ mediaType }) => MediaType.isPhoto(mediaType))
