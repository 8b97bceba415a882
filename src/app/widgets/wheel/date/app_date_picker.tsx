import { useState } from 'react'
import { useUnconfirmedValue } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import type { AppDatePickerProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import styles from '#app/widgets/wheel/picker_panel.module.css'
import { PickerPanel } from '#app/widgets/wheel/picker_panel.tsx'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CupertinoDatePicker } from './cupertino_date_picker.tsx'

/** A sheet in which the user chooses a day. It closes after the choice. */
export function AppDatePicker({
  initialDate,
  upperDate,
  lowerDate = TimeHelper.defaultMinDate,
}: AppDatePickerProps) {
  const [day, setDay] = useState(initialDate)
  useUnconfirmedValue(day === initialDate ? null : day)
  // The initial day may be outside the selectable range, for example for a very old entry. The range is then enlarged to
  // include it, because the picker returns what its wheels show.
  const earliest = Math.min(lowerDate, initialDate) as CalendarDay
  const latest = Math.max(upperDate, initialDate) as CalendarDay
  const today = TimeHelper.getUtcDate()
  const step = (days: 1 | -1, end: CalendarDay) => day !== end && layers.pop(CalendarDay.addDays(day, days))
  return (
    <PickerPanel label={S.editorDate}>
      <div className={styles.header}>
        <span className={styles.weekday}>{TimeHelper.formatWeekday(day)}</span>
        <AppButton size="small" look="secondary" text={S.previousDayShort} onTap={() => step(-1, earliest)} />
        <AppButton size="small" look="secondary" text={S.nextDayShort} onTap={() => step(1, latest)} />
        {today >= earliest && today <= latest && (
          <AppButton size="small" look="secondary" text={S.today} onTap={() => layers.pop(today)} />
        )}
      </div>
      <CupertinoDatePicker
        initialDate={initialDate}
        minimumDate={earliest}
        maximumDate={latest}
        onDateChanged={setDay}
      />
      <AppButton text={S.complete} onTap={() => layers.pop(day)} />
    </PickerPanel>
  )
}
