import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { coreQuery } from '#app/state/core_query.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { type DiaryCardType, diaryCardTypes } from '#common/records/entries/diary_card_type.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import styles from './component_gallery_page.module.css'

const latestProvider = coreQuery('latestProvider', [diaryPiece], async () => [
  ...(await core.diaryPieceDao.getOutlines({ of: 'capsules' })),
  ...(await core.diaryPieceDao.getOutlines({ of: 'timeline', newestFirst: true, after: null, count: 50 })),
])

/** Shows time capsules and the latest entries of the open diary, in a card style that the developer selects. */
export function CardsTab() {
  const [selected, setSelected] = useState(0)
  const cardType = diaryCardTypes[selected] as DiaryCardType
  const latest = useNotifier(latestProvider)
  return (
    <div className={styles.cards}>
      <VomoTabBar tabs={diaryCardTypes} selected={selected} onSelect={setSelected} />
      <QueryView answer={useWatch(latestProvider)} nothing={null} onRetry={() => latest.refresh()}>
        {(diaries) => (
          <DiariesView key={cardType} cardType={cardType} diaries={diaries} diariesType="other" />
        )}
      </QueryView>
    </div>
  )
}
