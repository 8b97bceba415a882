import { useEffect, useEffectEvent, useId, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { enableWheelInput } from './enable_wheel_input.ts'
import { Spin } from './spin.ts'
import styles from './wheel.module.css'

interface Props {
  readonly label: string
  /** The wheel has the items 0 to count - 1; that stays so. */
  readonly count: number
  /** After the last item comes the first. */
  readonly loops?: boolean
  /** The item that its owner wants in the middle. The wheel turns there as soon as no hand turns it. */
  readonly value: number
  readonly textOf: (item: number) => string
  /** What cannot be chosen is drawn faintly. A hand can turn to it, and the owner turns back. */
  readonly isValid?: (item: number) => boolean
  /** Tells each item that a hand brings into the middle, and as soon as it lets go, where the wheel will rest. */
  readonly onChanged: (item: number) => void
  /** Tells when a hand begins to turn the wheel, and when it has come to rest. */
  readonly onTurning?: (isTurning: boolean) => void
}

/** So many rows are drawn on either side of the middle; the last of them has faded away. */
const reach = 3
/** Of the cylinder on which the rows lie, counted in rows. */
const radius = 6

/**
 * One wheel of a picker. Its rows are numbered without end, and a looping wheel shows each item in every `count`th
 * row: so there is no place from which it would have to jump back.
 */
export function Wheel({ label, count, loops = false, value, textOf, isValid, onChanged, onTurning }: Props) {
  const id = useId()
  const wheel = useRef<HTMLDivElement>(null)
  const [first, last] = loops ? [-Infinity, Infinity] : [0, count - 1]
  const [spin] = useState(() => new Spin({ position: value, first, last }))
  const [middle, setMiddle] = useState(spin.position)
  const [widest] = useState(() => longest(Array.from({ length: count }, (_, item) => textOf(item))))
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const itemIn = (row: number) => ((row % count) + count) % count
  /** The item that the owner takes for the one in the middle. */
  const known = useRef(value)

  const tell = useEffectEvent((row: number) => {
    const item = itemIn(row)
    if (item === known.current) return
    known.current = item
    onChanged(item)
  })
  const tellTurning = useEffectEvent((isTurning: boolean) => {
    if (!isTurning) redraw()
    onTurning?.(isTurning)
  })
  useEffect(() => {
    const element = wheel.current
    if (!element) return
    let passed = spin.nearest(spin.position)
    spin.onMove = () => {
      place(element, spin.position)
      const row = spin.nearest(spin.position)
      setMiddle(row)
      const isOther = row !== passed
      passed = row
      if (!spin.isByHand) return
      if (isOther) haptics.selectionClick()
      // The next tap may be the one that takes it.
      tell(spin.heading)
    }
    spin.onTurning = tellTurning
    return enableWheelInput(element, spin)
  }, [spin])

  const turnTo = useEffectEvent((item: number) => {
    known.current = item
    const ahead = itemIn(item - spin.heading)
    const isBehind = loops ? ahead > count / 2 : item < spin.heading
    if (ahead !== 0) spin.turn(spin.heading + ahead - (isBehind ? count : 0))
  })
  // After each drawing, as after each rest: the owner may want what it wanted before the hand turned.
  useEffect(() => {
    if (!spin.isByHand) turnTo(value)
  })

  // The rows that have come into sight have no place yet.
  useLayoutEffect(() => {
    if (wheel.current) place(wheel.current, spin.position)
  })

  const rows = Array.from({ length: 2 * reach + 1 }, (_, index) => middle - reach + index)
  return (
    <div
      ref={wheel}
      className={styles.wheel}
      data-widest={widest}
      role="listbox"
      tabIndex={0}
      aria-label={label}
      aria-activedescendant={`${id}${middle}`}
    >
      {rows
        .filter((row) => row >= first && row <= last)
        .map((row) => (
          // biome-ignore lint/a11y/useFocusableInteractive: the wheel has the focus, and names its row
          <div
            key={row}
            id={`${id}${row}`}
            data-row={row}
            role="option"
            aria-selected={row === middle}
            aria-posinset={itemIn(row) + 1}
            aria-setsize={count}
            className={`${styles.row} ${isValid?.(itemIn(row)) === false ? styles.invalid : ''}`}
          >
            {textOf(itemIn(row))}
          </div>
        ))}
    </div>
  )
}

const longest = (texts: readonly string[]) =>
  texts.reduce((longest, text) => (text.length > longest.length ? text : longest), '')

/** The rows lie on a cylinder that is seen from the front. */
function place(wheel: HTMLElement, position: number): void {
  for (const row of wheel.children) {
    if (!(row instanceof HTMLElement)) continue
    const distance = Number(row.dataset.row) - position
    const angle = clamp(distance / radius, -Math.PI / 2, Math.PI / 2)
    const flatness = Math.cos(angle)
    row.style.transform = `translateY(${Math.sin(angle) * radius * 100}%) scale(${0.75 + 0.25 * flatness})`
    row.style.opacity = String(1 - 0.36 * Math.abs(distance))
  }
}
