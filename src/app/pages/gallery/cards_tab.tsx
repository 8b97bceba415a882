import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { ProviderScope } from '#app/providers/provider_scope.tsx'
import { diaryCardTypeProvider } from '#app/state/entries/list_providers.ts'
import { VomoTabBar } from '#app/widgets/page/vomo_tab_bar.tsx'
import { type DiaryCardType, diaryCardTypes } from '#common/records/entries/diary_card_type.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import styles from './gallery_page.module.css'

/** The diary's latest entries in each style of card. */
export function CardsTab() {
  const [selected, setSelected] = useState(0)
  const [diaries, setDiaries] = useState<readonly DiaryOutline[]>([])
  useEffect(() => {
    void core.diaryPieceDao
      .getOutlines({ of: 'timeline', toPast: true, behind: null, count: 50 })
      .then(setDiaries)
  }, [])
  return (
    <div className={styles.cards}>
      <VomoTabBar tabs={diaryCardTypes} selected={selected} onSelect={setSelected} />
      <ProviderScope
        key={selected}
        overrides={[diaryCardTypeProvider.overrideWith(diaryCardTypes[selected] as DiaryCardType)]}
      >
        <DiariesView diaries={diaries} diariesType="other" showDate />
      </ProviderScope>
    </div>
  )
}
