import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './diary_time_view.module.css'
import { FestivalSign } from './festival_sign.tsx'
import { useIsPinned } from './use_is_pinned.ts'

/** The time of an entry. Before it stands a sign: the entry's mood, the day's festival or the app's logo. */
export function DiaryTimeView({ showsMoodPicture = false }: { readonly showsMoodPicture?: boolean }) {
  const showTime = useWatch(diaryConfigStateProvider, (config) => config.showTime)
  return (
    <span className={styles.root}>
      <Sign showsMoodPicture={showsMoodPicture} />
      {showTime && <TimeLabel />}
    </span>
  )
}

function Sign({ showsMoodPicture }: { readonly showsMoodPicture: boolean }) {
  const { mood, festival } = useCard().diary
  const type = useCard().cardType
  const showTime = useWatch(diaryConfigStateProvider, (config) => config.showTime)
  const showFestival = useWatch(diaryConfigStateProvider, (config) => config.showFestival)
  if (DiaryMood.isEmoji(mood)) return <span className={styles.emoji}>{mood}</span>
  if (showsMoodPicture && DiaryMood.isAssetsEmoji(mood)) {
    return (
      <span className={styles.mood}>
        <MoodIcon mood={mood} size={24} />
      </span>
    )
  }
  // Cards on a timeline show the festival or the app's logo in a node of the timeline, not before the time.
  if (!showTime || type === 'timeline' || type === 'timelineTop') return null
  if (showFestival && festival !== '') {
    return (
      <span className={styles.emoji}>
        <FestivalSign festival={festival} />
      </span>
    )
  }
  return (
    <span className={styles.mark}>
      <CalvorinView size={17} />
    </span>
  )
}

function TimeLabel() {
  const { date, time } = useCard().diary
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  const isPinned = useIsPinned()
  // A pinned entry always shows its date, because it is listed among entries of other days.
  const day = useCard().showDate || isPinned ? `${TimeHelper.formatYMD(date)} ` : ''
  return <time className={styles.time}>{day + TimeHelper.formatTime(time, twentyFour)}</time>
}
