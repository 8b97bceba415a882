/*
 * Holds the time that the wheels last reported and closes the layer with a result. One button pops
 * that held time, while the other ignores the wheels and pops the local time at the moment of the
 * tap.
 */
import { useState } from 'react'
import { useUnconfirmedValue } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import styles from '#app/widgets/wheel/picker_panel.module.css'
import { PickerPanel } from '#app/widgets/wheel/picker_panel.tsx'
import { S } from '#common/texts/s.ts'
import { TimeHelper, type TimeOfDay } from '#common/time/time_helper.ts'
import { CupertinoTimePicker } from './cupertino_time_picker.tsx'

/** A sheet in which the user chooses a time of day. It closes after the choice. */
export function EditTimePicker({ initialTime }: { readonly initialTime: TimeOfDay }) {
  const [time, setTime] = useState(initialTime)
  // Compares objects, not hours and minutes. The wheels report a new object after a turn and never
  // the initial one, so this stays null until the user has turned a wheel.
  useUnconfirmedValue(time === initialTime ? null : time)
  return (
    <PickerPanel label={S.time}>
      <div className={styles.narrow}>
        <CupertinoTimePicker initialTime={initialTime} onTimeChanged={setTime} />
      </div>
      <div className={styles.buttons}>
        <AppButton
          size="large"
          look="secondary"
          text={S.timeNow}
          onTap={() => layers.pop(TimeHelper.getLocalTime())}
        />
        <AppButton size="large" text={S.complete} onTap={() => layers.pop(time)} />
      </div>
    </PickerPanel>
  )
}
