import { CardFrame } from '#app/cards/card_frame.tsx'
import { AxisLabel } from '#app/cards/parts/axis_label.tsx'
import { CardContent } from '#app/cards/parts/card_content.tsx'
import { DiaryCardTimeline } from '#app/cards/parts/diary_card_timeline.tsx'
import { DiaryTimeView } from '#app/cards/parts/diary_time_view.tsx'
import { Stars } from '#app/cards/parts/top_view.tsx'
import { Veil } from '#app/cards/veil.tsx'
import { useCard } from '#app/state/entries/card_place.ts'
import styles from './diary_timeline_card.module.css'

/** Time and stars stand on an axis that runs from card to card. */
export function DiaryTimelineCard() {
  const isFirst = useCard().isFirst
  return (
    <>
      <div className={styles.row} data-first={isFirst}>
        <DiaryCardTimeline hasLineAbove={!isFirst} />
        <Veil>
          <div className={styles.facts}>
            <AxisLabel>
              <DiaryTimeView />
            </AxisLabel>
            <AxisLabel>
              <Stars />
            </AxisLabel>
          </div>
        </Veil>
      </div>
      <CardFrame>
        <CardContent />
      </CardFrame>
    </>
  )
}
