import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { WidgetConfig } from '#common/records/widgets/widget_config.ts'
import { lockedWidgetData, type WidgetData, type WidgetDiary } from '#common/records/widgets/widget_data.ts'
import { currentLanguage } from '#common/texts/language.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { clockOffset } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AppDb } from '#core/db/app_db.ts'
import { DiaryLock } from '#core/lock/diary_lock.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'

/** Days for which a widget shows entries of earlier years, counted from today. */
const dayOffsets = [0, 1, 2, 3, 4, 5]
/** Maximum length of an entry's text in a widget, in characters. The largest widget has no space for more. */
const maxTextLength = 400

/**
 * Returns what the widgets may show now. The same `seed` selects the same random entries. If the diary is locked, the result
 * contains nothing that the user has written.
 */
export function readWidgetData(locator: ServiceLocator, seed?: number): WidgetData {
  const settings = locator.get(KeyValueStore)
  const { isLocked, isSet: hasLock } = locator.get(DiaryLock)
  const config = settings.record('widget_config') ?? WidgetConfig.of({})
  const language = currentLanguage()
  const common = { isLocked, hasLock, language, clockOffset: clockOffset(), config }
  if (isLocked) return { ...common, ...lockedWidgetData }

  const { diaryPieceDao } = locator.get(AppDb)
  const { tags, showSelectedTag } = config.diaryConfig
  const today = TimeHelper.getUtcDate()
  const days = dayOffsets.map((day) => CalendarDay.addDays(today, day))
  const [first, last] = [TimeHelper.getMonthFirstDay(today), TimeHelper.getMonthLastDate(today)]
  const user = DiaryUser.inLanguage(settings.record('user') ?? DiaryUser.empty(), language)
  return {
    ...common,
    sign: user.sign,
    randomDiary: diaryPieceDao
      .queryWidgetDiary(tags, showSelectedTag, seed)
      .filter(isShown)
      .map(toWidgetDiary),
    thatDayDiary: days.flatMap((date) =>
      diaryPieceDao
        .getThisDayThatYear(date, tags, showSelectedTag)
        .filter(isShown)
        .map((diary) => ({ date, diary: toWidgetDiary(diary) })),
    ),
    imageDiary: diaryPieceDao.queryWidgetImage(seed)[0] ?? null,
    monthDiaryInfo: diaryPieceDao.getSharedDays({ first, last, tagIds: [], newestFirst: false }),
  }
}

/**
 * Whether widgets may show the entry. Home screens don't accept a time before 1970, and 0 also means that the entry has no
 * date.
 */
const isShown = (diary: Diary): boolean => !diary.blur && DiaryMapper.datetime(diary) > 0

function toWidgetDiary(diary: Diary): WidgetDiary {
  const { id, event, medias } = diary
  const content = QuillDocumentHelper.diaryToPlainText(event).trim().slice(0, maxTextLength)
  return { id, content, image: pictureOf(medias), datetime: DiaryMapper.datetime(diary) }
}

/**
 * Returns the path of the first photo, or of the thumbnail if a video comes first. Returns an empty text if there is neither.
 */
function pictureOf(medias: Diary['medias']): string {
  const first = medias.find(({ mediaType }) => MediaType.isVisualMedia(mediaType))
  return (first?.mediaType === 'video' ? first.thumbnailPath : first?.path) ?? ''
}
