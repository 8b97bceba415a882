import { useState } from 'react'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { CupertinoDatePicker } from '#app/widgets/wheel/date/cupertino_date_picker.tsx'
import { CupertinoTimePicker } from '#app/widgets/wheel/time_of_day/cupertino_time_picker.tsx'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './component_gallery_page.module.css'

export function DateTimePickersTab() {
  const [today] = useState(TimeHelper.getUtcDate)
  const [day, setDay] = useState(today)
  const [time, setTime] = useState({ hour: 23, minute: 58 })
  return (
    <>
      <AppSection header={`CupertinoDatePicker · ${TimeHelper.formatYMD(day)}`}>
        <div className={styles.wheels}>
          <CupertinoDatePicker
            initialDate={today}
            minimumDate={CalendarDay.of(1900, 1, 1)}
            maximumDate={today}
            onDateChanged={setDay}
          />
        </div>
      </AppSection>
      <AppSection header={`CupertinoTimePicker · ${S.hour} ${time.hour} ${S.minute} ${time.minute}`}>
        <div className={styles.wheels}>
          <CupertinoTimePicker initialTime={time} onTimeChanged={setTime} />
        </div>
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
