import { type ReactNode, type Ref, useCallback, useMemo } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import type { CardInfo } from '#app/state/entries/card_context.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { useDiary } from '#app/state/entries/use_diary.ts'
import { diaryCardProvider } from '#app/state/preferences/diary_config_state.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import { VirtualList, type VirtualListHandle } from '#app/widgets/lists/virtual_list.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import styles from './diaries_view.module.css'
import { DiaryCardCell } from './diary_card_cell.tsx'
import { estimateCardHeight } from './estimate_card_height.ts'

/** Something that stands among the cards. */
export interface Between {
  readonly id: string
  /** A good guess. */
  readonly height: number
  readonly between: ReactNode
}

type Row = DiaryOutline | Diary | Between

interface Props {
  /** In short, and then each card fetches the rest; or whole, as the samples of a preview are. */
  readonly diaries: readonly Row[]
  readonly diariesType: DiariesType
  /** Left out, it is the one that the person has chosen. */
  readonly cardType?: DiaryCardType
  /** What the entries were found by; cards mark it. */
  readonly foundWords?: string
  /** That of the entries, where the page says it. A card that is of another day says its own. */
  readonly day?: DayMs | undefined
  readonly footer?: ReactNode
  /** Lies over the cards or the placeholder, and stays. */
  readonly floating?: ReactNode
  /** Of the cards and the footer. */
  readonly className?: string | undefined
  /** Stands there while there is no entry. */
  readonly placeholder?: ReactNode
  readonly padding?: { readonly top: number; readonly sides: number }
  readonly listRef?: Ref<VirtualListHandle>
  /** For previews: the list scrolls, and nothing else reacts. */
  readonly ignorePointer?: boolean
}

const usual = { top: 20, sides: 20 }

/** A list of cards, however many entries it has. */
export function DiariesView(props: Props) {
  const { diaries, diariesType, day, footer, floating, padding = usual, ignorePointer } = props
  const usualType = useWatch(diaryCardProvider)
  const { cardType = usualType, foundWords } = props
  const isSelecting = useWatch(diarySelectorProvider, selectsIn(diariesType))
  const known = useNotifier(diaryCacheProvider)
  const fetch = useCallback(
    (near: readonly Row[]) => known.want(near.filter(isOutline).map(({ id }) => id)),
    [known],
  )
  const estimate = useMemo(() => {
    const heightOf = estimateCardHeight(cardType)
    return (row: Row) => ('between' in row ? row.height : heightOf(row))
  }, [cardType])
  if (diaries.length === 0) {
    return (
      <>
        {props.placeholder}
        {floating}
      </>
    )
  }
  const hasLines = DiaryCardType.showSeparator(cardType)
  return (
    <div className={styles.view} style={{ '--sides': `${hasLines ? 0 : padding.sides}px` }}>
      <VirtualList
        ref={props.listRef}
        items={diaries}
        estimate={estimate}
        top={hasLines ? 0 : padding.top}
        onNear={fetch}
        className={props.className}
        floating={floating}
        footer={
          <>
            {footer}
            <AppSafeBottomSpace height={isSelecting ? 110 : 66} />
          </>
        }
      >
        {(item, index) => {
          const above = diaries[index - 1]
          const place = {
            cardType,
            diariesType,
            foundWords,
            isFirst: above === undefined || 'between' in above,
            isLast: index === diaries.length - 1,
          }
          return (
            <div className={styles.row} inert={ignorePointer}>
              {'between' in item ? (
                item.between
              ) : isOutline(item) ? (
                <FetchedCell outline={item} height={estimate(item)} showDate={item.date !== day} {...place} />
              ) : (
                <DiaryCardCell diary={item} showDate={item.date !== day} {...place} />
              )}
            </div>
          )
        }}
      </VirtualList>
    </div>
  )
}

const isOutline = (row: Row): row is DiaryOutline => !('event' in row || 'between' in row)

interface CellProps extends Omit<CardInfo, 'diary'> {
  readonly outline: DiaryOutline
  /** Of the room that is kept until the entry is there. */
  readonly height: number
}

function FetchedCell({ outline, height, ...place }: CellProps) {
  const diary = useDiary(outline)
  return diary ? (
    <DiaryCardCell diary={diary} {...place} />
  ) : (
    <div className={styles.coming} style={{ height }} />
  )
}
