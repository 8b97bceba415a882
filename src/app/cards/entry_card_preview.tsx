import { type ReactNode, useMemo } from 'react'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { testDiaries } from '#common/records/entries/settings_preview_entries.ts'
import { DiariesView } from './diaries_view.tsx'
import styles from './entry_card_preview.module.css'

const padding = { top: 16, sides: 20 }

interface Props {
  /** Style of the sample cards. If it is missing, they have the style that the user has chosen. */
  readonly cardType?: DiaryCardType
  readonly children: ReactNode
}

/** Options for the look of cards, above sample cards that show the result. */
export function EntryCardPreview({ cardType, children }: Props) {
  const samples = useMemo(testDiaries, [])
  return (
    <>
      <div className={styles.choices}>{children}</div>
      <div className={styles.preview}>
        <DiariesView
          key={cardType}
          diaries={samples}
          diariesType="home"
          {...(cardType && { cardType })}
          padding={padding}
          ignorePointer
        />
      </div>
    </>
  )
}
