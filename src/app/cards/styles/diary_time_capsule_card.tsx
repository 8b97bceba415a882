import { CardFrame } from '#app/cards/card_frame.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './diary_time_capsule_card.module.css'

/** A capsule whose day has not come says when it will, and nothing else. */
export function DiaryTimeCapsuleCard() {
  const { createTime, date } = useWatch(diaryCellProvider)
  return (
    <CardFrame className={styles.card}>
      {S.timeCapsuleSummary(TimeHelper.formatYMDByMs(createTime), TimeHelper.formatYMD(date))}
    </CardFrame>
  )
}
