import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { currentLanguage } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import type { TimeOfDay } from '#common/time/time_of_day.ts'
import styles from './wheel.module.css'
import { Wheel } from './wheel.tsx'

interface Props {
  readonly initialTime: TimeOfDay
  /** Hours from 0 to 23, and no wheel for the half of the day. */
  readonly use24hFormat?: boolean
  /** Tells each time that a hand turns to, also while the wheels still turn, and never the initial one. */
  readonly onTimeChanged: (time: TimeOfDay) => void
}

/** Where the wheels stand. The hours' wheel has all 24, and `half` says which twelve of them are meant. */
interface Shown {
  readonly place: number
  readonly minute: number
  readonly half: number
}

const halfOf = (hour: number) => (hour < 12 ? 0 : 1)
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A time of day on its wheels. */
export function CupertinoTimePicker({ initialTime, use24hFormat = false, onTimeChanged }: Props) {
  const [initial] = useState<Shown>(() => ({
    place: initialTime.hour,
    minute: initialTime.minute,
    half: halfOf(initialTime.hour),
  }))
  const [shown, setShown] = useState(initial)

  const tell = useEffectEvent(({ place, minute, half }: Shown) =>
    onTimeChanged({ hour: (place % 12) + 12 * half, minute }),
  )
  // Before the next tap: it may be the one that takes the time.
  useLayoutEffect(() => {
    if (shown !== initial) tell(shown)
  }, [shown, initial])

  /** From 11 on to 12 the half changes too. */
  const turnHour = (place: number) =>
    setShown((old) => ({
      ...old,
      place,
      half: halfOf(place) === halfOf(old.place) ? old.half : 1 - old.half,
    }))

  const hour = (
    <Wheel
      key="hour"
      label={S.hour}
      loops
      count={24}
      value={shown.place}
      textOf={(item) => (use24hFormat ? twoDigits(item) : String(((item + 11) % 12) + 1))}
      onChanged={turnHour}
    />
  )
  const minute = (
    <Wheel
      key="minute"
      label={S.minute}
      loops
      count={60}
      value={shown.minute}
      textOf={twoDigits}
      onChanged={(minute) => setShown((old) => ({ ...old, minute }))}
    />
  )
  const half = (
    <Wheel
      key="half"
      label={S.halfOfDay}
      count={2}
      value={shown.half}
      textOf={(item) => (item === 0 ? S.beforeNoon : S.afterNoon)}
      onChanged={(half) => setShown((old) => ({ ...old, half }))}
    />
  )
  const order = currentLanguage() === 'en' ? [hour, minute, half] : [half, hour, minute]
  return <div className={styles.wheels}>{use24hFormat ? [hour, minute] : order}</div>
}
