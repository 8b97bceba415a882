import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { S } from '#common/texts/s.ts'
import styles from './diary_card_other_info_view.module.css'

/** How long an entry is, if the person wants to know. */
export function DiaryCardOtherInfoView() {
  const isWanted = useWatch(diaryConfigStateProvider, ({ showWordCount }) => showWordCount)
  const wordCount = useWatch(diaryCellProvider, (diary) => diary.wordCount)
  if (!isWanted || wordCount < 1) return null
  const [label = '', count] = S.wordCount(wordCount).split('：')
  return (
    <div className={styles.info}>
      {label}
      <span className={styles.colon}>：</span>
      {count}
    </div>
  )
}
