/*
 * Keeps the day chosen so far in state and hands a day back by popping the layer. The wheels start
 * at the initial date and write each day they report into that state, which the weekday text and
 * the confirming button read. The other buttons need no confirmation and pop at once.
 */
import { useState } from 'react'
import { layers } from '#app/layers/layers.ts'
import type { AppDatePickerProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CupertinoDatePicker } from './cupertino_date_picker.tsx'
import styles from './picker_panel.module.css'
import { PickerPanel } from './picker_panel.tsx'

/** Asks for a day, and closes its layer with it. */
export function AppDatePicker({
  initialDate,
  upperDate,
  lowerDate = TimeHelper.defaultMinDate,
}: AppDatePickerProps) {
  // An entry may be older than any day on the wheels. It keeps its own day until somebody turns them.
  const [day, setDay] = useState(initialDate)
  // Counts from `day`, so an earlier turn of the wheels is included. On the end day itself the tap
  // does nothing: with `day` equal to `upperDate`, the comparison fails and the layer stays open.
  const step = (days: 1 | -1, end: DayMs) => day !== end && layers.pop(DayMs.addDays(day, days))
  return (
    <PickerPanel label={S.editorDate}>
      <div className={styles.header}>
        <span className={styles.weekday}>{TimeHelper.formatWeekday(day)}</span>
        <AppButton
          size="small"
          look="secondary"
          text={S.previousDayShort}
          onTap={() => step(-1, lowerDate)}
        />
        <AppButton size="small" look="secondary" text={S.nextDayShort} onTap={() => step(1, upperDate)} />
        <AppButton
          size="small"
          look="secondary"
          text={S.today}
          onTap={() => layers.pop(TimeHelper.getUtcDate())}
        />
      </div>
      <CupertinoDatePicker
        initialDate={initialDate}
        minimumDate={lowerDate}
        maximumDate={upperDate}
        onDateChanged={setDay}
      />
      <AppButton text={S.complete} onTap={() => layers.pop(day)} />
    </PickerPanel>
  )
}
