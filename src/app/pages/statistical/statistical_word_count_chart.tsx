/*
 * Adds up the word counts for each part of a period and draws them as bars scaled to the highest
 * one. The one piece of state is the index of the touched bar, set by pointing or through the
 * scale, and the tip with its number follows from it.
 */
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { useState } from 'react'
import { ValueDragArea } from '#app/widgets/fields/value_drag_area.tsx'
import { clamp } from '#common/numbers/clamp.ts'
import type { PartOfPeriod } from '#common/records/statistics/period.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import { S } from '#common/texts/s.ts'
import styles from './statistical_word_count_chart.module.css'

interface Props extends Pick<PeriodStatistics, 'words'> {
  readonly parts: readonly PartOfPeriod[]
  readonly onOpen: (part: PartOfPeriod) => void
}

/**
 * Bar chart of the word count per day or month. Touching a bar shows its word count, and a tap on that number opens the entries
 * of that time.
 */
export function StatisticalWordCountChart({ parts, words, onOpen }: Props) {
  // Undefined until the first touch, so no tip is shown at first. Index 0 is a valid choice, which
  // is why the checks compare with undefined.
  const [touched, touch] = useState<number>()
  // Both ends of a part are included, and dates with several entries in the list are summed. A
  // part without any gets 0, so its bar stays in place with no height.
  const counts = parts.map(({ first, last }) =>
    words.reduce((sum, { date, count }) => (date >= first && date <= last ? sum + count : sum), 0),
  )
  // At least 1, so that a period without words doesn't divide by zero. Counts of 200 and 50 give
  // heights of 100% and 25%.
  const most = Math.max(1, ...counts)
  const part = touched === undefined ? undefined : parts[touched]
  // The pointer's position is a fraction of the width. With 31 parts, 0.5 gives floor(15.5), thus
  // index 15, and 1 gives 31, which is clamped to 30. The tip is centred on its bar: (15 + 0.5) /
  // 31 is 0.5.
  return (
    <section className={styles.card} data-covered={touched !== undefined && touched < parts.length / 2}>
      <h2>{S.wordCountChart}</h2>
      <div className={styles.chart}>
        <ValueDragArea
          className={styles.bars}
          isLevel
          scales={[
            { label: S.wordCountChart, min: 0, max: parts.length - 1, value: touched ?? 0, onChanged: touch },
          ]}
          onPoint={(x) => touch(clamp(Math.floor(x * parts.length), 0, parts.length - 1))}
        >
          {parts.map(({ name, label }, index) => (
            <span key={name} className={styles.part} data-touched={index === touched}>
              <span className={styles.track}>
                <span className={styles.bar} style={{ height: `${((counts[index] ?? 0) / most) * 100}%` }} />
              </span>
              <span className={styles.label}>{label}</span>
            </span>
          ))}
        </ValueDragArea>
        {part && touched !== undefined && (
          <button
            type="button"
            className={styles.tip}
            style={{ '--at': (touched + 0.5) / parts.length }}
            onClick={() => onOpen(part)}
          >
            {part.name}
            <span>
              {counts[touched]} {S.wordCounts}
              <CaretRightIcon size={12} weight="bold" />
            </span>
          </button>
        )}
      </div>
    </section>
  )
}
