import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExt } from '#common/records/media/diary_media_mapper.ts'
import { MediaTypeExt } from '#common/records/media/media_type.ts'

/** What stands below an entry's words, and not among them. */
export const cardMedias = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(DiaryMediaExt.isNotInDiary)

/** What can be a card's cover: wherever it stands in the entry. */
export const pictures = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(({ mediaType }) => MediaTypeExt.isPhoto(mediaType))
