import { useEffect, useEffectEvent, useState } from 'react'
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

const inOtherHalf = (hour: number) => (hour + 12) % 24
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A time of day on its wheels. */
export function CupertinoTimePicker({ initialTime, use24hFormat = false, onTimeChanged }: Props) {
  const [initial] = useState(initialTime)
  const [time, setTime] = useState(initial)
  const turn = (change: (old: TimeOfDay) => Partial<TimeOfDay>) =>
    setTime((old) => ({ ...old, ...change(old) }))
  /** Who turns from morning to evening leaves the hours where they stand: they only mean the others then. */
  const [isOtherHalf, setIsOtherHalf] = useState(false)

  const tell = useEffectEvent(onTimeChanged)
  useEffect(() => {
    if (time !== initial) tell(time)
  }, [time, initial])

  const hour = (
    <Wheel
      key="hour"
      label={S.hour}
      loops
      count={24}
      value={isOtherHalf ? inOtherHalf(time.hour) : time.hour}
      textOf={(item) => (use24hFormat ? twoDigits(item) : String(((item + 11) % 12) + 1))}
      onChanged={(item) => turn(() => ({ hour: isOtherHalf ? inOtherHalf(item) : item }))}
    />
  )
  const minute = (
    <Wheel
      key="minute"
      label={S.minute}
      loops
      count={60}
      value={time.minute}
      textOf={twoDigits}
      onChanged={(item) => turn(() => ({ minute: item }))}
    />
  )
  const half = (
    <Wheel
      key="half"
      label={S.halfOfDay}
      count={2}
      value={time.hour < 12 ? 0 : 1}
      textOf={(item) => (item === 0 ? S.beforeNoon : S.afterNoon)}
      onChanged={() => {
        turn((old) => ({ hour: inOtherHalf(old.hour) }))
        setIsOtherHalf((old) => !old)
      }}
    />
  )
  const order = currentLanguage() === 'en' ? [hour, minute, half] : [half, hour, minute]
  return <div className={styles.wheels}>{use24hFormat ? [hour, minute] : order}</div>
}
