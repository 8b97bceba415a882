import { useState } from 'react'
import { layers } from '#app/layers/layers.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import styles from '#app/widgets/wheel/picker_panel.module.css'
import { PickerPanel } from '#app/widgets/wheel/picker_panel.tsx'
import wheelStyles from '#app/widgets/wheel/wheel.module.css'
import { Wheel } from '#app/widgets/wheel/wheel.tsx'
import { S } from '#common/texts/s.ts'

interface Props {
  /** Says for screen readers what the numbers on the wheel mean. */
  readonly label: string
  readonly values: readonly number[]
  readonly value: number
  /** Title above the wheel with the numbers. */
  readonly title?: string
  readonly textOf?: (value: number) => string
}

/** A sheet in which the user chooses a number on a wheel. Confirming closes the sheet. */
export function AppRangePicker({ label, values, value, title, textOf = String }: Props) {
  const [chosenIndex, setChosenIndex] = useState(() => nearestIndex(values, value))
  return (
    <PickerPanel label={title ?? label}>
      {title !== undefined && <h2 className={styles.title}>{title}</h2>}
      <div className={`${wheelStyles.wheels} ${wheelStyles.list}`}>
        <Wheel
          label={label}
          count={values.length}
          value={chosenIndex}
          textOf={(item) => textOf(values[item] ?? 0)}
          onChanged={setChosenIndex}
        />
      </div>
      <AppButton text={S.confirm} onTap={() => layers.pop(values[chosenIndex])} />
    </PickerPanel>
  )
}

function nearestIndex(values: readonly number[], value: number): number {
  const distances = values.map((other) => Math.abs(other - value))
  return distances.indexOf(Math.min(...distances))
}
