import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { FestivalSign } from './festival_sign.tsx'
import styles from './timeline_node.module.css'

interface Props {
  readonly hasLineAbove: boolean
  /** Whether this node of the timeline belongs to a comment and not to the entry. */
  readonly isOfComment?: boolean
}

/** A node of the timeline. It shows the day's festival or the app's logo. */
export function DiaryCardTimeline({ hasLineAbove, isOfComment = false }: Props) {
  const festival = useCard().diary.festival
  const showsFestival = useWatch(diaryConfigStateProvider, ({ showFestival }) => showFestival)
  return (
    <span className={styles.axis} data-begins={!hasLineAbove}>
      <span className={styles.node}>
        {showsFestival && festival !== '' && !isOfComment ? (
          <FestivalSign festival={festival} />
        ) : (
          <CalvorinView size={14} color="var(--mark)" />
        )}
      </span>
    </span>
  )
}
