import { useEffect, useMemo, useRef } from 'react'
import { DiariesView, type NonEntryRow } from '#app/cards/diaries_view.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import {
  fiveYearDiaryViewModelProvider,
  thatYearThisDayDiariesViewModelProvider,
} from '#app/state/home/day_through_years.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { isHomeListCurrentProvider } from '#app/state/home/home_title.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/sorted_home_list.ts'
import { thatDayReminderProvider } from '#app/state/home/that_day_reminder.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { DelayedLoading } from '#app/widgets/feedback/query_view.tsx'
import type { VirtualListHandle } from '#app/widgets/lists/virtual_list.tsx'
import { HomeCommonFloating } from '#app/widgets/page/floating_buttons/home_common_floating.tsx'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { HomePlaceholder } from './empty_list_picture/home_placeholder.tsx'
import { HomeNow } from './floating_buttons/back_to_default_list_button.tsx'
import styles from './home_diaries.module.css'
import { fiveYearRows, sameDayRowsByYear } from './years/rows_by_year.tsx'

/**
 * The list of entries on the home page. When the user opens another list, the previous one stays for a moment while the new one
 * loads.
 */
export function HomeDiaries() {
  const { query, mode } = useWatch(homeDiaryListProvider)
  const isCurrent = useWatch(isHomeListCurrentProvider)
  const List = HomeDiaryType.isCalendarFive(mode)
    ? FiveYearDiaryListView
    : HomeDiaryType.isThisDayThatYear(mode)
      ? ThatYearThisDayDiaries
      : Diaries
  return (
    // Each list has its own React key, so that it begins at its top.
    <div key={JSON.stringify(query)} className={styles.list}>
      <List />
      {!isCurrent && (
        <div className={styles.loading}>
          <DelayedLoading />
        </div>
      )}
    </div>
  )
}

const Diaries = () => <HomeCards rows={useWatch(homeDiaryListViewModelProvider)} diariesType="home" />

function ThatYearThisDayDiaries() {
  const days = useWatch(thatYearThisDayDiariesViewModelProvider)
  return <HomeCards rows={useMemo(() => sameDayRowsByYear(days), [days])} diariesType="home" />
}

function FiveYearDiaryListView() {
  const days = useWatch(fiveYearDiaryViewModelProvider)
  return <HomeCards rows={useMemo(() => fiveYearRows(days), [days])} diariesType="other" />
}

interface Props {
  readonly rows: readonly (DiaryOutline | NonEntryRow)[]
  readonly diariesType: DiariesType
}

function HomeCards({ rows, diariesType }: Props) {
  const { query, scrollTarget } = useWatch(homeDiaryListProvider)
  const homeList = useNotifier(homeDiaryListProvider)
  const list = useRef<VirtualListHandle>(null)
  const targetIndex = rows.findIndex(({ id }) => id === scrollTarget)
  const isTimeline = query?.of === 'timeline'
  useEffect(() => {
    if (targetIndex < 0) return
    // Scrolls to the target entry, unless the user has scrolled down in the list of all entries.
    const isReading = isTimeline && (list.current?.scroller.scrollTop ?? 0) > 0
    if (!isReading) list.current?.reveal(targetIndex)
    homeList.clearScrollTarget()
  }, [targetIndex, isTimeline, homeList])
  const hasPicture = HomeBg.hasBg(useHomeBg())
  const isBelowReminder = useWatch(thatDayReminderProvider) !== null
  const isCurrent = useWatch(isHomeListCurrentProvider)
  const cards = `${styles.cards} ${isCurrent ? '' : styles.outdated}`
  const beginsWithYear = rows[0] !== undefined && 'content' in rows[0]
  return (
    <DiariesView
      listRef={list}
      diaries={rows}
      diariesType={diariesType}
      day={query?.of === 'day' ? query.day : undefined}
      padding={{ top: beginsWithYear ? 0 : isBelowReminder ? 16 : 20, sides: 20 }}
      className={cards}
      footer={<div className={styles.footer} />}
      floating={<HomeFloating />}
      placeholder={
        <div className={`${cards} ${styles.nothing}`}>
          {query !== null && !hasPicture && <HomePlaceholder />}
        </div>
      }
    />
  )
}

/** Buttons to write an entry and to return to today. They are hidden while the user is selecting entries. */
function HomeFloating() {
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn('home'))
  if (isSelecting) return null
  return (
    <>
      <HomeNow />
      <HomeCommonFloating />
    </>
  )
}
