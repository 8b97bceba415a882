import { useEffectEvent, useLayoutEffect, useState } from 'react'
import styles from '#app/widgets/wheel/wheel.module.css'
import { Wheel } from '#app/widgets/wheel/wheel.tsx'
import { S } from '#common/texts/s.ts'
import type { TimeOfDay } from '#common/time/time_helper.ts'

interface Props {
  readonly initialTime: TimeOfDay
  /** Called with each time to which the user turns the wheels, even while they still turn, but never with the initial time. */
  readonly onTimeChanged: (time: TimeOfDay) => void
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A picker for a time of day, with a wheel for hours and one for minutes. */
export function CupertinoTimePicker({ initialTime, onTimeChanged }: Props) {
  const [initial] = useState(initialTime)
  const [shown, setShown] = useState(initial)

  const reportTime = useEffectEvent(onTimeChanged)
  // A layout effect runs before the next tap. That tap may confirm the time, which must be reported before.
  useLayoutEffect(() => {
    if (shown !== initial) reportTime(shown)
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
