import { BlurOverlay } from '#app/cards/blur_overlay.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { Stars } from '#app/cards/parts/card_header.tsx'
import { DiaryTimeView } from '#app/cards/parts/diary_time_view.tsx'
import { TextMediaAndComments } from '#app/cards/parts/text_media_and_comments.tsx'
import { TimelineLabel } from '#app/cards/parts/timeline_label.tsx'
import { DiaryCardTimeline } from '#app/cards/parts/timeline_node.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import styles from './diary_timeline_card.module.css'

/** Card whose time and stars are above it, on a timeline that connects the cards. */
export function DiaryTimelineCard() {
  const isFirst = useCard().isFirst
  return (
    <>
      <div className={styles.row} data-first={isFirst}>
        <DiaryCardTimeline hasLineAbove={!isFirst} />
        <BlurOverlay>
          <div className={styles.facts}>
            <TimelineLabel>
              <DiaryTimeView />
            </TimelineLabel>
            <TimelineLabel>
              <Stars />
            </TimelineLabel>
          </div>
        </BlurOverlay>
      </div>
      <CardFrame>
        <TextMediaAndComments />
      </CardFrame>
    </>
  )
}
