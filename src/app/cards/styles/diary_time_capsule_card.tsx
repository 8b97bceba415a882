import { CardFrame } from '#app/cards/card_frame.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './diary_time_capsule_card.module.css'

/** Card of a time capsule whose day hasn't come. It only says when the capsule will open. */
export function DiaryTimeCapsuleCard() {
  const { cardType, diary } = useCard()
  const { createTime, date } = diary
  const isBare = DiaryCardType.showSeparator(cardType)
  return (
    <CardFrame look={isBare ? 'bare' : 'paper'} className={styles.card}>
      {S.timeCapsuleSummary(TimeHelper.formatYMDByMs(createTime), TimeHelper.formatYMD(date))}
    </CardFrame>
  )
}
