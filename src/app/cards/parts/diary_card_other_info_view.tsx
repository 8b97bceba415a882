import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { ColonText } from '#app/widgets/signs/colon_text.tsx'
import { S } from '#common/texts/s.ts'
import styles from './diary_card_other_info_view.module.css'

/** How long an entry is, if the person wants to know. */
export function DiaryCardOtherInfoView() {
  const isWanted = useWatch(diaryConfigStateProvider, ({ showWordCount }) => showWordCount)
  const wordCount = useWatch(diaryCellProvider, (diary) => diary.wordCount)
  if (!isWanted || wordCount < 1) return null
  return (
    <div className={styles.info}>
      <ColonText text={S.wordCount(wordCount)} />
    </div>
  )
}
