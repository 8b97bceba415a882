import { type ReactNode, type Ref, useCallback, useMemo } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import type { CardInfo } from '#app/state/entries/card_context.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { useDiary } from '#app/state/entries/use_diary.ts'
import { diaryCardProvider } from '#app/state/preferences/general_preferences.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { VirtualList, type VirtualListHandle } from '#app/widgets/lists/virtual_list.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import styles from './diaries_view.module.css'
import { DiaryCardCell } from './diary_card_cell.tsx'
import { estimateCardHeight } from './estimate_card_height.ts'

/** A row in a list of entry cards that isn't an entry itself. */
export interface NonEntryRow {
  readonly id: string
  /** Estimated height of the row in px. */
  readonly height: number
  readonly content: ReactNode
}

type Row = DiaryOutline | Diary | NonEntryRow

interface Props {
  /**
   * The rows of the list. Entries are given as outlines, which are loaded when they come near the screen, or whole, such as the
   * samples of a preview.
   */
  readonly diaries: readonly Row[]
  readonly diariesType: DiariesType
  /** Style of the cards. If it is missing, they have the style that the user has chosen. */
  readonly cardType?: DiaryCardType
  /** Search text that the cards highlight. */
  readonly foundWords?: string
  /** Day that the page already shows, for example in its title. Cards of this day show no date. */
  readonly day?: CalendarDay | undefined
  readonly footer?: ReactNode
  /** Element that stays above the cards or the placeholder while the list scrolls. */
  readonly floating?: ReactNode
  /** CSS class of the cards and the footer. */
  readonly className?: string | undefined
  /** Content in place of the cards while there are no entries. */
  readonly placeholder?: ReactNode
  readonly padding?: { readonly top: number; readonly sides: number }
  readonly listRef?: Ref<VirtualListHandle>
  /** For previews: the list scrolls, but nothing in it reacts to taps. */
  readonly ignorePointer?: boolean
}

const defaultPadding = { top: 20, sides: 20 }

/** A scrolling list of entry cards, for any number of entries. */
export function DiariesView(props: Props) {
  const { diaries, diariesType, day, footer, floating, padding = defaultPadding, ignorePointer } = props
  const defaultType = useWatch(diaryCardProvider)
  const { cardType = defaultType, foundWords } = props
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn(diariesType))
  const cache = useNotifier(diaryCacheProvider)
  const fetch = useCallback(
    (near: readonly Row[]) => cache.request(near.filter(isOutline).map(({ id }) => id)),
    [cache],
  )
  const estimate = useMemo(() => {
    const heightOf = estimateCardHeight(cardType)
    return (row: Row) => ('content' in row ? row.height : heightOf(row))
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
          const cardInfo = {
            cardType,
            diariesType,
            foundWords,
            isFirst: above === undefined || 'content' in above,
            isLast: index === diaries.length - 1,
          }
          return (
            <div className={styles.row} inert={ignorePointer}>
              {'content' in item ? (
                item.content
              ) : isOutline(item) ? (
                <FetchedCell
                  outline={item}
                  height={estimate(item)}
                  showDate={item.date !== day}
                  {...cardInfo}
                />
              ) : (
                <DiaryCardCell diary={item} showDate={item.date !== day} {...cardInfo} />
              )}
            </div>
          )
        }}
      </VirtualList>
    </div>
  )
}

const isOutline = (row: Row): row is DiaryOutline => !('event' in row || 'content' in row)

interface CellProps extends Omit<CardInfo, 'diary'> {
  readonly outline: DiaryOutline
  /** Height in px of the space that is reserved for a card until its entry is loaded. */
  readonly height: number
}

function FetchedCell({ outline, height, ...cardInfo }: CellProps) {
  const diary = useDiary(outline)
  return diary ? (
    <DiaryCardCell diary={diary} {...cardInfo} />
  ) : (
    <div className={styles.loading} style={{ height }} />
  )
}
