import { useState } from 'react'
import { layers } from '#app/layers/layers.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './picker_panel.module.css'
import { PickerPanel } from './picker_panel.tsx'
import wheelStyles from './wheel.module.css'
import { Wheel } from './wheel.tsx'

interface Props {
  /** What the numbers are, for a screen reader. */
  readonly label: string
  readonly values: readonly number[]
  readonly value: number
  /** Stands above the wheel. */
  readonly title?: string
  readonly textOf?: (value: number) => string
}

/** Asks for one of a few numbers, and closes its layer with it. */
export function AppRangePicker({ label, values, value, title, textOf = String }: Props) {
  const [chosen, choose] = useState(() => nearestIndex(values, value))
  return (
    <PickerPanel label={title ?? label}>
      {title !== undefined && <h2 className={styles.title}>{title}</h2>}
      <div className={`${wheelStyles.wheels} ${wheelStyles.list}`}>
        <Wheel
          label={label}
          count={values.length}
          value={chosen}
          textOf={(item) => textOf(values[item] ?? 0)}
          onChanged={choose}
        />
      </div>
      <AppButton text={S.confirm} onTap={() => layers.pop(values[chosen])} />
    </PickerPanel>
  )
}

/** A number that is not among them stands for its nearest neighbour. */
function nearestIndex(values: readonly number[], value: number): number {
  const distances = values.map((other) => Math.abs(other - value))
  return distances.indexOf(Math.min(...distances))
}
