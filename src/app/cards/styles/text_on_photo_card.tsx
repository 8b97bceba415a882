import { plainText } from '#app/cards/body/body_text.ts'
import { PlainText } from '#app/cards/body/plain_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { coverCandidates } from '#app/cards/media/medias_below_text.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './text_on_photo_card.module.css'

/** A low card: the time on the left, and beside it the beginning of the text, on a photo if the entry has one. */
export function DiaryMagazineCard() {
  const diary = useCard().diary
  const cover = coverOf(diary)
  const text = plainText(diary.event)
  return (
    <CardFrame className={styles.card}>
      <DiaryMagazineTimeView />
      <div className={cover ? styles.cover : styles.text}>
        {cover && <DiaryImage path={cover.path} radius={0} />}
        {text !== '' && (
          <div className={styles.words}>
            <PlainText text={text} />
          </div>
        )}
      </div>
    </CardFrame>
  )
}

function DiaryMagazineTimeView() {
  const { date, time } = useCard().diary
  const showsDate = useCard().showDate
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  return (
    <time className={styles.time}>
      {TimeHelper.formatTime(time, twentyFour)}
      {showsDate && <span className={styles.date}>{TimeHelper.formatYMD(date)}</span>}
    </time>
  )
}

/** Returns the picture that the calendar shows for the entry's day, or the entry's first one. */
function coverOf(diary: Diary): DiaryMedia | undefined {
  const sorted = coverCandidates(diary).toSorted((a, b) => a.position - b.position)
  return sorted.find(({ calendarDate }) => calendarDate === diary.date) ?? sorted[0]
}
