import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import styles from './diary_card_timeline.module.css'
import { FestivalSign } from './festival_sign.tsx'

interface Props {
  readonly hasLineAbove: boolean
  /** Stands for a comment, and not for the entry's day. */
  readonly isOfComment?: boolean
}

/** A node of the axis: the day's festival, or the comma. */
export function DiaryCardTimeline({ hasLineAbove, isOfComment = false }: Props) {
  const festival = useCard().diary.festival
  const isWanted = useWatch(diaryConfigStateProvider, ({ showFestival }) => showFestival)
  return (
    <span className={styles.axis} data-begins={!hasLineAbove}>
      <span className={styles.node}>
        {isWanted && festival !== '' && !isOfComment ? (
          <FestivalSign festival={festival} />
        ) : (
          <CalvorinView size={14} color="var(--mark)" />
        )}
      </span>
    </span>
  )
}
