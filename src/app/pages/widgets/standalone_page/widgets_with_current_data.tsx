import { LockIcon } from '@phosphor-icons/react/Lock'
import { type MouseEvent, type ReactNode, useEffect, useState } from 'react'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import {
  HeatDay,
  heatLevelsOf,
  MonthBars,
  MonthDays,
  MoodDay,
  PhotoDay,
} from '#app/pages/widgets/month_charts.tsx'
import {
  DiaryWidget,
  ImageWidget,
  MonthWidget,
  MottoWidget,
  WidgetFrame,
} from '#app/pages/widgets/widget_layouts.tsx'
import { widgetLinkWindowName } from '#app/pages/widgets/widget_link_window_name.ts'
import { widgetNames } from '#app/pages/widgets/widget_names.ts'
import type { WidgetPart } from '#app/state/widgets/widget_config_state.ts'
import { buildDeepLink } from '#common/links/deep_link.ts'
import { heatMapLevel } from '#common/records/entries/calendar_cell_content.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { WidgetPartColours } from '#common/records/widgets/widget_config.ts'
import type { WidgetData, WidgetDiary } from '#common/records/widgets/widget_data.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './widgets_with_current_data.module.css'

const parts = Object.keys(widgetNames) as readonly WidgetPart[]

interface Props {
  readonly data: WidgetData
  /** Name of the only widget that the window shows. If null, the window shows all widgets. */
  readonly only: string | null
}

/** Shows the home screen widgets, drawn from the latest data that the core has sent. */
export function WidgetsWithCurrentData({ data, only }: Props) {
  const [, tick] = useState(0)
  useEffect(() => {
    const clock = setInterval(() => tick((times) => times + 1), aMinute)
    return () => clearInterval(clock)
  }, [])
  const shown = parts.filter((part) => part === only)
  return (
    <main className={styles.board} data-single={shown.length > 0}>
      {(shown.length > 0 ? shown : parts).map((part) => (
        <LinkedWidget key={part} part={part} data={data} />
      ))}
    </main>
  )
}

/** Time in ms for which a widget shows one entry before it changes to the next. */
const entryDuration = 10 * aMinute

function LinkedWidget({ part, data }: { readonly part: WidgetPart; readonly data: WidgetData }) {
  const { clickAction } = data.config[part]
  const entry = part === 'diaryConfig' ? entryOf(data) : part === 'imageConfig' ? data.imageDiary : undefined
  const link =
    clickAction !== 'toDetail'
      ? buildDeepLink(clickAction)
      : entry
        ? buildDeepLink('toDetail', { diaryId: entry.id })
        : buildDeepLink('openApp')
  /** In a calendar widget, a tap on a day opens that day, if the widget is set to open what it shows. */
  const linkToTappedDay = ({ target, currentTarget }: MouseEvent<HTMLAnchorElement>) => {
    const day = Number((target as Element).closest('[data-day]')?.getAttribute('data-day'))
    const datetime = String(TimeHelper.millisToLocalDate(day as CalendarDay).getTime())
    currentTarget.href = clickAction === 'toDetail' && day ? buildDeepLink('openInDate', { datetime }) : link
  }
  return (
    <a
      className={styles.place}
      href={link}
      target={widgetLinkWindowName}
      aria-label={widgetNames[part]()}
      onClick={linkToTappedDay}
    >
      {renderers[part](data)}
    </a>
  )
}

function entryOf({ thatDayDiary, randomDiary }: WidgetData): WidgetDiary | undefined {
  const today = TimeHelper.getUtcDate()
  const ofToday = thatDayDiary.flatMap(({ date, diary }) => (date === today ? diary : []))
  const all = [...ofToday, ...randomDiary]
  return all[Math.floor(now() / entryDuration) % all.length]
}

const devicePixels = (points: number) => Math.round(points * devicePixelRatio)

const renderers: Readonly<Record<WidgetPart, (data: WidgetData) => ReactNode>> = {
  diaryConfig(data) {
    const part = data.config.diaryConfig
    const entry = entryOf(data)
    if (!entry) return <EmptyWidget part={part} isLocked={data.isLocked} />
    const { datetime, content, image } = entry
    const picture = image && mediaUrls.thumbnailUrl(image, devicePixels(240), devicePixels(240))
    return (
      <DiaryWidget
        {...(!part.followAppTheme && { part })}
        time={TimeHelper.formatFullTime(datetime)}
        text={content}
        picture={picture}
      />
    )
  },
  barConfig(data) {
    const part = data.config.barConfig
    const { days, dayOf } = monthOf(data)
    const words = days.map((day) => dayOf(day)?.wordCount ?? 0)
    const most = Math.max(1, ...words)
    // Bars show the square root of the word count. Otherwise one very long entry would make all other bars too small.
    return (
      <MonthWidget part={part} {...figuresOf(data)}>
        <MonthBars part={part} shares={words.map((count) => Math.sqrt(count / most))} />
      </MonthWidget>
    )
  },
  heatMapConfig(data) {
    const part = data.config.heatMapConfig
    const levels = heatLevelsOf(part)
    return (
      <Days part={part} data={data}>
        {(day, info) => <HeatDay day={day} level={levels[heatLevelOf(info)]} />}
      </Days>
    )
  },
  moodCalendarConfig(data) {
    const part = data.config.moodCalendarConfig
    return (
      <Days part={part} data={data}>
        {(day, info) => <MoodDay day={day} mood={info?.emoji ?? ''} hasNumber={part.showDate} />}
      </Days>
    )
  },
  imageCalendarConfig: (data) => (
    <Days part={data.config.imageCalendarConfig} data={data}>
      {(day, info) => (
        <PhotoDay
          day={day}
          photo={info?.image ? mediaUrls.thumbnailUrl(info.image, devicePixels(80), devicePixels(80)) : ''}
        />
      )}
    </Days>
  ),
  imageConfig({ imageDiary, config, isLocked }) {
    if (!imageDiary) return <EmptyWidget isLocked={isLocked} />
    const { datetime, image } = imageDiary
    const date = S.monthDayLabel(CalendarDay.month(datetime), CalendarDay.dayOfMonth(datetime))
    return (
      <ImageWidget
        picture={mediaUrls.thumbnailUrl(image, devicePixels(innerWidth / 2), 0)}
        date={config.imageConfig.showDate ? date : ''}
      />
    )
  },
  signConfig: ({ sign, config, isLocked }) =>
    sign === '' ? (
      <EmptyWidget part={config.signConfig} isLocked={isLocked} />
    ) : (
      <MottoWidget part={config.signConfig} text={sign} />
    ),
}

interface EmptyProps {
  readonly part?: WidgetPartColours
  readonly isLocked: boolean
}

/** Widget that has nothing to show, because there are no entries yet or because the diary is locked. */
function EmptyWidget({ part, isLocked }: EmptyProps) {
  return (
    <WidgetFrame {...(part && { part })} look="sign">
      {isLocked ? <LockIcon size={32} /> : S.appName}
    </WidgetFrame>
  )
}

interface DaysProps {
  readonly part: WidgetPartColours
  readonly data: WidgetData
  readonly children: (day: CalendarDay, info: DiaryCount | undefined) => ReactNode
}

function Days({ part, data, children }: DaysProps) {
  const { dayOf } = monthOf(data)
  return (
    <MonthWidget part={part} {...figuresOf(data)}>
      <MonthDays month={TimeHelper.getUtcDate()}>{(day) => children(day, dayOf(day))}</MonthDays>
    </MonthWidget>
  )
}

function monthOf({ monthDiaryInfo }: WidgetData) {
  const today = TimeHelper.getUtcDate()
  const known = new Map(monthDiaryInfo.map((day) => [day.date, day]))
  const first = TimeHelper.getMonthFirstDay(today)
  const length = CalendarDay.dayOfMonth(TimeHelper.getMonthLastDate(today))
  const days = Array.from({ length }, (_, index) => CalendarDay.addDays(first, index))
  return { days, dayOf: (day: CalendarDay) => known.get(day) }
}

function figuresOf({ monthDiaryInfo: days, isLocked }: WidgetData) {
  const sum = (count: (day: DiaryCount) => number) => days.reduce((total, day) => total + count(day), 0)
  const words = sum(({ wordCount }) => wordCount)
  const figures = [
    [S.widgetPreviewDays, `${days.length}`],
    [S.widgetPreviewDiaries, `${sum(({ count }) => count)}`],
    [S.widgetPreviewWords, words < 1000 ? `${words}` : `${(words / 1000).toFixed(1)} K`],
  ] as const
  return { title: TimeHelper.formatMonth(TimeHelper.getUtcDate()), figures: isLocked ? [] : figures }
}

/**
 * If more words than this were written on a day, the widget's heat map gives it the highest of five levels. The heat map on the
 * home page has only four.
 */
const highestLevelWords = 1000

function heatLevelOf(day: DiaryCount | undefined): number {
  return (day?.wordCount ?? 0) > highestLevelWords ? 4 : (heatMapLevel(day, 'heatmapWordCount') ?? 0)
}
