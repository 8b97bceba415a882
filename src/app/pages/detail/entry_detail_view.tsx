import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { isSealedTimeCapsule } from '#app/cards/is_sealed_time_capsule.ts'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useDiary } from '#app/state/entries/use_diary.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppReadRating } from '#app/widgets/fields/star_rating/read_only/app_read_rating.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { DetailCommentList } from './detail_comment_list.tsx'
import styles from './entry_detail_view.module.css'

interface Props {
  readonly outline: DiaryOutline
  /** Whether the user chose to open this time capsule before its date. */
  readonly isUnsealed: boolean
}

/** One entry with its date, mood, content and comments. */
export function EntryDetailView({ outline, isUnsealed }: Props) {
  const diary = useDiary(outline)
  if (!diary) return null
  const isHidden = isSealedTimeCapsule(diary) && !isUnsealed
  return (
    <div className={styles.view} {...scrollableByKeys}>
      {!isHidden && <Header diary={diary} />}
      <DiaryCardCell
        diary={diary}
        diariesType="detail"
        cardType={isHidden ? 'timeCapsuleCard' : 'detailCard'}
        isLast
      />
      {!isHidden && <DetailCommentList diary={diary} />}
    </div>
  )
}

function Header({ diary: { date, time, star, mood } }: { readonly diary: Diary }) {
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  return (
    <header className={styles.header}>
      <div className={styles.when}>
        <p className={styles.date}>
          <span className={styles.year}>{TimeHelper.formatY(date)}</span>
          {TimeHelper.formatMD(date)} {TimeHelper.formatWeekday(date)}
        </p>
        <p className={styles.time}>{TimeHelper.formatTime(time, twentyFour)}</p>
        {star > 0 && (
          <span className={styles.stars}>
            <AppReadRating rating={star} size={22} />
          </span>
        )}
      </div>
      {mood !== '' && (
        <span className={styles.mood}>
          <MoodIcon mood={mood} />
        </span>
      )}
    </header>
  )
}
