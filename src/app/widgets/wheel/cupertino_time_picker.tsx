import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { S } from '#common/texts/s.ts'
import type { TimeOfDay } from '#common/time/time_of_day.ts'
import styles from './wheel.module.css'
import { Wheel } from './wheel.tsx'

interface Props {
  readonly initialTime: TimeOfDay
  /** Tells each time that a hand turns to, also while the wheels still turn, and never the initial one. */
  readonly onTimeChanged: (time: TimeOfDay) => void
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A time of day on its wheels. */
export function CupertinoTimePicker({ initialTime, onTimeChanged }: Props) {
  const [initial] = useState(initialTime)
  const [shown, setShown] = useState(initial)

  const tell = useEffectEvent(onTimeChanged)
  // Before the next tap: it may be the one that takes the time.
  useLayoutEffect(() => {
    if (shown !== initial) tell(shown)
  }, [shown, initial])

  return (
    <div className={styles.wheels}>
      <Wheel
        label={S.hour}
        loops
        count={24}
        value={shown.hour}
        textOf={twoDigits}
        onChanged={(hour) => setShown((old) => ({ ...old, hour }))}
      />
      <Wheel
        label={S.minute}
        loops
        count={60}
        value={shown.minute}
        textOf={twoDigits}
        onChanged={(minute) => setShown((old) => ({ ...old, minute }))}
      />
    </div>
  )
}
