/*
 * Lets the user choose a month or a year and shows the statistics for it. Both exported pages keep
 * their choice in local state and pass it as a period, together with their buttons, to a common
 * page. That page turns the period into its first and last day, watches the statistics for those
 * days and hands the answer to the figures. Taps on the figures become searches limited to the
 * same days, unless the tap names its own.
 */
import { ArrowRightIcon } from '@phosphor-icons/react/ArrowRight'
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { type ReactNode, type Ref, useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { periodStatisticsProvider } from '#app/state/statistics/statistics.ts'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { useWatchKeepingPrevious } from '#app/state/use_watch_keeping_previous.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { AppInfo } from '#app/widgets/shared_picture/app_name_line.tsx'
import { DiaryConfigMapper } from '#common/records/preferences/get_language_and_due_annual_report.ts'
import type { SearchInfo } from '#common/records/search/search_info.ts'
import { Period } from '#common/records/statistics/period.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { BasicInfoView } from './basic_info_view.tsx'
import { MoodTextView } from './most_frequent_moods.tsx'
import styles from './statistical.module.css'
import { StatisticalWordCountChart } from './statistical_word_count_chart.tsx'
import { TagOrPlaceRanking } from './tag_or_place_ranking.tsx'

interface Props {
  /** Receives the page's HTML element, from which a picture of the statistics can be made for sharing. */
  readonly ref: Ref<HTMLDivElement>
}

export function StatisticalMonthPage({ ref }: Props) {
  // The function runs on the first render only, so a later render doesn't move the user's choice
  // back to the current month.
  const [{ year, month }, choose] = useState(() => {
    const today = TimeHelper.getUtcDate()
    return { year: CalendarDay.year(today), month: CalendarDay.month(today) }
  })
  const chooseYear = async () => {
    const chosen = await NavigationHelper.selectYear(year)
    // Without a choice the state stays as it is. The update starts from the newest state, so it
    // replaces the year and keeps the month.
    if (chosen) choose((now) => ({ ...now, year: chosen }))
  }
  const chooseMonth = async () => {
    const chosen = await NavigationHelper.selectMonth(month)
    // A 0 would count as no choice here, so this check suits months numbered from 1.
    if (chosen) choose((now) => ({ ...now, month: chosen }))
  }
  return (
    <PeriodPage ref={ref} period={{ year, month }}>
      <button type="button" className={styles.period} onClick={() => void chooseYear()}>
        {year} {S.year}
      </button>
      <button type="button" className={styles.period} onClick={() => void chooseMonth()}>
        {S.monthLabel(month)}
        <CaretDownIcon size={18} weight="bold" />
      </button>
    </PeriodPage>
  )
}

export function StatisticalYearPage({ ref }: Props) {
  const [year, choose] = useState(() => CalendarDay.year(TimeHelper.getUtcDate()))
  // Null hides the calendar button. Otherwise this year appears in its label, independent of the
  // year chosen above.
  const reportYear = DiaryConfigMapper.getAnnualReportYear()
  const chooseYear = async () => {
    const chosen = await NavigationHelper.selectYear(year)
    if (chosen) choose(chosen)
  }
  return (
    <PeriodPage ref={ref} period={{ year }}>
      <button type="button" className={styles.period} onClick={() => void chooseYear()}>
        {year} {S.year}
        <CaretDownIcon size={18} weight="bold" />
      </button>
      {reportYear !== null && (
        <button
          type="button"
          className={styles.report}
          onClick={() => void NavigationHelper.goShareYearCalendar()}
        >
          {S.viewYearCalendar(reportYear)}
          <ArrowRightIcon size={16} />
        </button>
      )}
    </PeriodPage>
  )
}

interface PeriodProps extends Props {
  readonly period: Period
  /** Buttons that show the month or year of the statistics, and change it. */
  readonly children: ReactNode
}

/** Statistics for a month or a year. A tap on a tag, mood or place searches for its entries. */
function PeriodPage({ ref, period, children }: PeriodProps) {
  // The two days identify the statistics, so another period leads to another provider. The retry
  // below refreshes this same provider.
  const provider = periodStatisticsProvider(Period.first(period), Period.last(period))
  const statistics = useNotifier(provider)
  return (
    <div ref={ref} className={styles.page}>
      <header className={styles.head}>{children}</header>
      <QueryView
        answer={useWatchKeepingPrevious(provider)}
        nothing={null}
        onRetry={() => void statistics.refresh()}
      >
        {(answer) => <Figures period={period} {...answer} />}
      </QueryView>
      <AppInfo color="var(--on-background)" />
    </div>
  )
}

function Figures({ period, basic, words, moods, locations, tags }: PeriodStatistics & { period: Period }) {
  const [startDate, endDate] = [Period.first(period), Period.last(period)]
  const tagById = useWatch(tagByIdProvider)
  const search = useNotifier(searchInfoStateProvider)
  // The given conditions are spread last, so they win over the dates of the whole period. In the
  // statistics of a year, a tap on the bar for March searches only March, while a tap on a mood
  // searches the entire year.
  const find = (conditions: Partial<SearchInfo>) => search.startSearch({ startDate, endDate, ...conditions })
  // The chart's key is the first day, so React mounts a new chart when the period changes. Without
  // it, a bar touched on day 31 would stay selected by its index after a change to a shorter
  // month. Moods and places are searched by their titles, tags by their ids.
  return (
    <>
      <BasicInfoView basic={basic} />
      <StatisticalWordCountChart
        key={startDate}
        parts={Period.parts(period)}
        words={words}
        onOpen={({ first, last }) => find({ startDate: first, endDate: last })}
      />
      <TagOrPlaceRanking
        title={S.mostRecordedTag}
        icon="tag"
        items={tags.flatMap((item) => {
          // A tag that isn't in the map is dropped. This happens before the ranking takes its
          // measure from the first row: if counts are 9, 6 and 3 and the first tag is unknown, the
          // rows with 6 and 3 are filled to 100% and 50%.
          const tag = tagById.get(item.id ?? '')
          return tag ? { ...item, title: TagMapper.fullTag(tag) } : []
        })}
        onTap={({ id }) => id && find({ tagIds: [id], containsSecondaryTags: false })}
      />
      <MoodTextView items={moods} onTap={({ title }) => find({ moods: [title] })} />
      <TagOrPlaceRanking
        title={S.mostRecordedLocation}
        icon="place"
        items={locations}
        onTap={({ title: name }) => find({ filters: [{ filterType: 'location', name }] })}
      />
    </>
  )
}
