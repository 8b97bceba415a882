/*
 * Draws the picture of a year, both for the tabs of the page and as the large version for export.
 * The layout picks one of three bodies: month cards, a table of days or mood balls. Month cards
 * and table only work out which date belongs in which place; each `Day` then looks up its own
 * entries and style through the `Days` context. Header, last line and watermark are common to all
 * layouts.
 */
import { createContext, type Ref, useContext } from 'react'
import { useFooterText } from '#app/pages/share/share_app_info_view.tsx'
import { ShareUserInfo } from '#app/pages/share/share_user_info.tsx'
import type { AsyncValue } from '#app/providers/async_value.ts'
import type { SharedCalendarDays } from '#app/state/share/calendar_picture_days.ts'
import { WeekdaysFromMonday } from '#app/widgets/calendar/weekdays_from_monday.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { calendarCellContent, heatMapLevel } from '#common/records/entries/calendar_cell_content.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { watermarks, type YearLayout, type YearLook } from './year_look.ts'
import { YearMoodBalls } from './year_mood_balls.tsx'
import styles from './year_picture.module.css'

interface Props {
  /**
   * Gives access to the outermost element, so that the page can export the mood balls from what is
   * on the screen.
   */
  readonly ref?: Ref<HTMLDivElement> | undefined
  readonly layout: YearLayout
  readonly look: YearLook
  /**
   * Used by the calendar layouts. The mood balls load their own data.
   */
  readonly days: AsyncValue<SharedCalendarDays>
  /** Whether this is the enlarged version for the shared picture, not the one on the page. */
  readonly isPoster?: boolean
}

/**
 * Carries the data past the month cards and the table, which don't need it themselves. The default
 * is undefined, so a `Day` works only inside of the provider.
 */
const Days = createContext<{ readonly days: SharedCalendarDays; readonly look: YearLook } | undefined>(
  undefined,
)

/**
 * Stands in while no days are available: the calendar is drawn at once with empty cells, and the
 * entries appear later.
 */
const nothing: SharedCalendarDays = new Map()

/** Shows a year as a calendar or as mood balls, below the user's name. */
export function YearCalendarPage({ ref, layout, look, days, isPoster = false }: Props) {
  const line = useFooterText()
  const { year, watermark } = look
  // 3 for '3×4', 4 for '4×3' and false for the other two layouts, which skips the month cards.
  const columns = layout === '3×4' ? 3 : layout === '4×3' && 4
  return (
    <div ref={ref} className={styles.page} data-poster={isPoster}>
      <Watermark moods={watermarks[watermark]} />
      <div className={styles.content} aria-busy={days.status !== 'value'}>
        <ShareUserInfo isPoster={isPoster} />
        <Days value={{ days: days.value ?? nothing, look }}>
          {layout === 'balls' && <YearMoodBalls look={look} />}
          {layout === '12×31' && <DayTable year={year} />}
          {columns && (
            <div className={styles.months} style={{ '--columns': columns }}>
              {months.map((month) => (
                <MonthCalendarCard key={month} year={year} month={month} />
              ))}
            </div>
          )}
        </Days>
        <footer className={styles.footer} data-year={year}>
          {line}
        </footer>
      </div>
    </div>
  )
}

const months = Array.from({ length: 12 }, (_, index) => index + 1)

function MonthCalendarCard({ year, month }: { readonly year: number; readonly month: number }) {
  const first = CalendarDay.of(year, month, 1)
  // Number of empty cells before the first day in a week that starts on Monday. `getUTCDay` counts
  // from Sunday as 0, so a Friday gives (5 + 6) % 7 = 4 and the month begins in column 5, while a
  // Sunday gives 6 and column 7.
  const before = (new Date(first).getUTCDay() + 6) % 7
  const count = CalendarDay.dayOfMonth(TimeHelper.getMonthLastDate(first))
  // Only the first day is given a column. The others follow it in the grid and wrap after Sunday.
  return (
    <section className={styles.month}>
      <h2>{S.monthLabel(month)}</h2>
      <div className={styles.days}>
        <WeekdaysFromMonday className={styles.weekday} />
        {Array.from({ length: count }, (_, index) => (
          <Day
            key={CalendarDay.addDays(first, index)}
            day={CalendarDay.addDays(first, index)}
            column={index === 0 ? before + 1 : undefined}
          />
        ))}
      </div>
    </section>
  )
}

/** Calendar of a year as a table with one column for each month and one row for each day of the month. */
function DayTable({ year }: { readonly year: number }) {
  return (
    <div className={styles.table}>
      {months.map((month) => (
        <span key={month} className={styles.label}>
          {S.monthLabel(month)}
        </span>
      ))}
      {Array.from({ length: 31 * 12 }, (_, index) => {
        // The cells run row by row, so the month changes fastest. Index 12 is 2 January, and index
        // 349 gives month 349 % 12 + 1 = 2 and date 29 + 1 = 30, a date that February lacks. Such
        // a cell still needs an element, or the months after it would slip one column to the left.
        const [month, date] = [(index % 12) + 1, Math.floor(index / 12) + 1]
        const day = CalendarDay.of(year, month, date)
        // Leaves the cells of dates that don't exist empty, such as 31 April.
        return CalendarDay.month(day) === month ? (
          <Day key={day} day={day} />
        ) : (
          <span key={`${month} ${date}`} />
        )
      })}
    </div>
  )
}

function Day({ day, column }: { readonly day: CalendarDay; readonly column?: number | undefined }) {
  const { days, look } = useContext(Days) as NonNullable<React.ContextType<typeof Days>>
  // Undefined for a day without entries. Content and heat are both derived from this summary and
  // the chosen style.
  const summary = days.get(day)
  const content = calendarCellContent(summary, look.style)
  const heat = heatMapLevel(summary, look.style)
  // Only null and undefined drop the heat attribute; a level of 0 would be kept. Columns start at
  // 1, so testing `column` for truth loses no valid value.
  return (
    <span
      className={styles.day}
      data-mood={content !== null && 'mood' in content}
      data-heat={heat ?? undefined}
      style={column ? { gridColumnStart: column } : undefined}
    >
      {content && 'image' in content && <DiaryImage path={content.image} radius={0} />}
      {content && 'mood' in content && <MoodIcon mood={content.mood} />}
    </span>
  )
}

const watermarkCount = 100

/** Mood icons scattered over the background. Their order is fixed but looks random. */
function Watermark({ moods }: { readonly moods: readonly string[] }) {
  // Without moods, the remainder below would be NaN, and the background would consist of 100 icons
  // without a mood.
  if (moods.length === 0) return null
  // Steps of 7 mix the list without random numbers, so the page and the poster get the same order.
  // With 10 moods the indexes run 0, 7, 4, 1, 8 and so on. Each mood gets its turn unless the
  // length of the list is a multiple of 7.
  return (
    <div className={styles.watermark} aria-hidden>
      <div>
        {Array.from({ length: watermarkCount }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: each mood is shown several times
          <MoodIcon key={index} mood={moods[(7 * index) % moods.length] ?? ''} size={60} />
        ))}
      </div>
    </div>
  )
}
