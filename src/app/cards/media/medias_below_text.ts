import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'

/** Returns the media that are shown below an entry's text and not within it. */
export const mediasBelowText = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(DiaryMedia.isNotInDiary)

/** Returns the photos that can be a card's cover, including those within the text. */
export const coverCandidates = ({ medias }: Pick<Diary, 'medias'>): readonly DiaryMedia[] =>
  medias.filter(({ mediaType }) => MediaType.isPhoto(mediaType))
