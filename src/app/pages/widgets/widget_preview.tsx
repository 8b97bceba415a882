import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { type WidgetPart, widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { VomoEmoji } from '#common/records/moods/mood_image_paths.ts'
import type { WidgetPartColours } from '#common/records/widgets/widget_config.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import {
  HeatDay,
  type HeatLevels,
  heatLevelsOf,
  MonthBars,
  MonthDays,
  MoodDay,
  PhotoDay,
} from './month_charts.tsx'
import { DiaryWidget, ImageWidget, MonthWidget, MottoWidget } from './widget_layouts.tsx'
import styles from './widget_preview.module.css'

/** Preview of a home screen widget with the current settings and sample data. */
export function WidgetPreview({ part }: { readonly part: WidgetPart }) {
  const Preview = previews[part]
  return (
    <div className={styles.previews} aria-hidden>
      <Preview />
    </div>
  )
}

const previews: Readonly<Record<WidgetPart, () => ReactNode>> = {
  diaryConfig: DiaryPreview,
  barConfig: BarPreview,
  heatMapConfig: HeatMapPreview,
  moodCalendarConfig: () => <CalendarPreview part="moodCalendarConfig" />,
  imageCalendarConfig: () => <CalendarPreview part="imageCalendarConfig" />,
  imageConfig: ImagePreview,
  signConfig: SignPreview,
}

function DiaryPreview() {
  const part = useWatch(widgetConfigStateProvider, ({ diaryConfig }) => diaryConfig)
  return (
    <div className={styles.wide}>
      <DiaryWidget
        {...(!part.followAppTheme && { part })}
        time={TimeHelper.formatFullTime(now())}
        text={S.widgetPreviewSignFallback}
        picture="/assets/images/launcher_ginkgo_calvorin.png"
      />
    </div>
  )
}

const barTenths = [3, 8, 2, 9, 1, 7, 4, 6, 9, 3, 5, 8, 2, 7, 4, 9, 1, 6, 8, 3, 7, 4, 9, 2, 6, 8, 1, 5, 7, 3]
const bars = barTenths.map((tenths) => tenths / 10)

function BarPreview() {
  const part = useWatch(widgetConfigStateProvider, ({ barConfig }) => barConfig)
  return (
    <div className={styles.wide}>
      <MonthWidget part={part} {...sampleMonth()}>
        <MonthBars part={part} shares={bars} />
      </MonthWidget>
    </div>
  )
}

const sampleLevels = [0, 1, 2, 3, 4, 1, 0, 2, 3, 1, 4, 2]

function HeatMapPreview() {
  const part = useWatch(widgetConfigStateProvider, ({ heatMapConfig }) => heatMapConfig)
  const levels = readableLevels(part)
  return (
    <>
      <BothSizes part={part}>
        {(day) => <HeatDay day={day} level={levels[sampleLevels[CalendarDay.dayOfMonth(day) % 12] ?? 0]} />}
      </BothSizes>
      <div className={styles.legend}>
        {S.levelColorPreview}
        <div className={styles.levels}>
          {levels.map(([background, color], level) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the index is the level's name
            <span key={level} className={styles.level} style={{ background, color }}>
              {level}
            </span>
          ))}
        </div>
      </div>
    </>
  )
}

/** Text colour for each level of the heat map. The two highest levels are dark green, on which only white is readable. */
const readableTextColours = ['#333', '#333', '#333', '#fff', '#fff']

function readableLevels(part: WidgetPartColours): HeatLevels {
  const isChosen = [
    part.levelZeroFontColor,
    part.levelOneFontColor,
    part.levelTwoFontColor,
    part.levelThreeFontColor,
    part.levelFourFontColor,
  ].map((textColour) => !part.useDefault && textColour !== '')
  return heatLevelsOf(part).map(([background, textColour], level) => [
    background,
    isChosen[level] ? textColour : (readableTextColours[level] ?? textColour),
  ])
}

const {
  happy,
  smile,
  love,
  shy,
  sad,
  shock,
  sleep,
  awkward,
  contempt,
  crash,
  speechless,
  excuseMe,
  wtf,
  mask,
  poor,
  touch,
  cry,
  cold,
  hard,
  sigh,
  vomit,
  xieYan,
} = VomoEmoji
const moods = [
  ...[happy, smile, love, shy, sad, shock, sleep, awkward, contempt, crash, speechless],
  ...[excuseMe, wtf, mask, poor, touch, cry, cold, hard, sigh, vomit, xieYan],
]

function CalendarPreview({ part: name }: { readonly part: 'moodCalendarConfig' | 'imageCalendarConfig' }) {
  const part = useWatch(widgetConfigStateProvider, (config) => config[name])
  const isOfMoods = name === 'moodCalendarConfig'
  return (
    <BothSizes part={part}>
      {(day) => {
        const [number, month] = [CalendarDay.dayOfMonth(day), CalendarDay.month(day)]
        const mood = moods[(7 * number + 3 * month) % moods.length] ?? ''
        const photo = `/assets/example/small/${((5 * number + 7 * month) % 6) + 1}.jpeg`
        return isOfMoods ? (
          <MoodDay day={day} mood={mood} hasNumber={part.showDate} />
        ) : (
          <PhotoDay day={day} photo={photo} />
        )
      }}
    </BothSizes>
  )
}

function ImagePreview() {
  const { showDate } = useWatch(widgetConfigStateProvider, ({ imageConfig }) => imageConfig)
  const today = useWatch(todayProvider)
  const date = showDate ? S.monthDayLabel(CalendarDay.month(today), CalendarDay.dayOfMonth(today)) : ''
  return (
    <div className={styles.wide}>
      <ImageWidget picture="/assets/example/2.jpeg" date={date} />
    </div>
  )
}

function SignPreview() {
  const part = useWatch(widgetConfigStateProvider, ({ signConfig }) => signConfig)
  const sign = useWatch(diaryUserStateProvider, (user) => user.sign)
  return (
    <div className={styles.wide}>
      <MottoWidget part={part} text={sign || S.widgetPreviewSignFallback} />
    </div>
  )
}

interface BothSizesProps {
  readonly part: WidgetPartColours
  readonly children: (day: CalendarDay) => ReactNode
}

function BothSizes({ part, children }: BothSizesProps) {
  const month = useWatch(todayProvider)
  const days = <MonthDays month={month}>{children}</MonthDays>
  return (
    <>
      <div className={styles.small}>
        <MonthWidget part={part} title={TimeHelper.formatMonth(month)} figures={[]}>
          {days}
        </MonthWidget>
      </div>
      <div className={styles.wide}>
        <MonthWidget part={part} {...sampleMonth()}>
          {days}
        </MonthWidget>
      </div>
    </>
  )
}

const sampleMonth = () => ({
  title: S.widgetPreviewMonth,
  figures: [
    [S.widgetPreviewDays, S.widgetPreviewDaysValue],
    [S.widgetPreviewDiaries, S.widgetPreviewDiariesValue],
    [S.widgetPreviewWords, S.widgetPreviewWordsValue],
  ] as const,
})
