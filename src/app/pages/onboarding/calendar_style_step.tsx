/*
 * Presents two calendar styles as cards, each with a sample month drawn by the calendar's own cell
 * widget. The parent holds the choice, and a tap only reports the new one. The sample days are
 * computed from fixed dates, moods and pictures, so nothing is read from the user's diary.
 */
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { CircleIcon } from '@phosphor-icons/react/Circle'
import { ImagesIcon } from '@phosphor-icons/react/Images'
import { SmileyIcon } from '@phosphor-icons/react/Smiley'
import { memo, type ReactNode } from 'react'
import { CalendarBigCell } from '#app/widgets/calendar/calendar_cells.tsx'
import { WeekdaysFromMonday } from '#app/widgets/calendar/weekdays_from_monday.tsx'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import styles from './calendar_style_step.module.css'
import { TitledStep } from './titled_step.tsx'

/**
 * The value is also handed to CalendarBigCell as its `style`, so a new one has to be a style that
 * the cells support.
 */
export type StarterCalendarStyle = 'mood' | 'image'

interface Props {
  readonly chosen: StarterCalendarStyle
  readonly onChosen: (choice: StarterCalendarStyle) => void
}

/**
 * Onboarding step in which the user chooses between two calendar styles. Two sample months overlap, and the chosen one is in
 * front.
 */
export function CalendarStyleStep({ chosen, onChosen }: Props) {
  // A plain function and not a component. A component defined in here would be a new type on each
  // render, so React would mount both months again and `memo` on Month would have no effect. The
  // cards also keep their order in the DOM, and only `aria-pressed` changes with the choice.
  const card = (choice: StarterCalendarStyle, title: string, subtitle: string, icon: ReactNode) => (
    <button
      type="button"
      aria-pressed={choice === chosen}
      aria-label={title}
      className={styles.card}
      data-choice={choice}
      onClick={() => onChosen(choice)}
    >
      <span className={styles.head}>
        <span className={styles.icon}>{icon}</span>
        <span className={styles.names}>
          <b>{title}</b>
          <small>{subtitle}</small>
        </span>
        <span className={styles.mark}>
          <CircleIcon size={24} />
          <CheckCircleIcon size={24} weight="fill" />
        </span>
      </span>
      <Month style={choice} />
    </button>
  )
  return (
    <TitledStep title={S.onboardingCalendar} subtitle={S.onboardingCalendarDesc}>
      <div className={styles.chooser}>
        <div className={styles.stack}>
          {card('image', S.onboardingPhotos, S.onboardingPhotosDesc, <ImagesIcon size={19} />)}
          {card('mood', S.onboardingMoods, S.onboardingMoodsDesc, <SmileyIcon size={19} weight="fill" />)}
        </div>
        <p className={styles.hint}>{S.onboardingCalendarHint}</p>
      </div>
    </TitledStep>
  )
}

/**
 * Month puts no blank cells before this day, so it comes directly after the weekday headings.
 */
const first = CalendarDay.of(2026, 5, 1)
/**
 * A fixed sample day and not the real date. It is the day at index 15, which is shown as selected.
 */
const today = CalendarDay.addDays(first, 15)

const moods = ['o_happy', 'g_smile', 'o_love', 'g_sad', 'o_cool', 'o_shy', 'g_big_smile']

/**
 * Makes the summary of one sample day, with `index` counted from 0. Only the field that belongs to
 * the style is filled, and the other stays empty. Index 8 gives 152 words and, for 'image',
 * picture 3 (8 % 6 is 2, plus 1 as the file names start at 1). For 'mood' it gives `moods[1]`,
 * which is 'g_smile'. The remainders let 35 days share six pictures and seven moods.
 */
const dayOf = (index: number, style: StarterCalendarStyle): DiaryCount => ({
  date: CalendarDay.addDays(first, index),
  count: 1,
  wordCount: 120 + 4 * index,
  image: style === 'image' ? `assets/example/small/${(index % 6) + 1}.jpeg` : '',
  emoji: style === 'mood' ? `assets/images/${moods[index % 7]}.png` : '',
})

/** Sample month. It is memoized, so that the days aren't rendered again whenever the cards move. */
const Month = memo(({ style }: { readonly style: StarterCalendarStyle }) => (
  <span className={styles.month} aria-hidden>
    <WeekdaysFromMonday className={styles.weekday} />
    {Array.from({ length: 35 }, (_, index) => dayOf(index, style)).map((day) => (
      <span key={day.date} className={styles.day}>
        <CalendarBigCell
          style={style}
          day={day.date}
          isSelected={day.date === today}
          summary={day}
          showDate={false}
        />
      </span>
    ))}
  </span>
))
