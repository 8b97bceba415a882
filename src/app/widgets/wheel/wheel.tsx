import { useEffect, useEffectEvent, useId, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { enableWheelTurning } from './enable_wheel_turning.ts'
import styles from './wheel.module.css'
import { WheelMotion } from './wheel_motion.ts'

interface Props {
  readonly label: string
  /** The items are 0 to `count` - 1. The number mustn't change later. */
  readonly count: number
  /** Whether the first item follows the last one. */
  readonly loops?: boolean
  /** The item in the middle. If it changes, the wheel turns there as soon as the user isn't turning it. */
  readonly value: number
  readonly textOf: (item: number) => string
  /** Invalid items are shown in a lighter colour. The user can turn to one, and the owner then passes another `value`. */
  readonly isValid?: (item: number) => boolean
  /** Called with each item that the user turns to. After the wheel is released, this is the item on which it will rest. */
  readonly onChanged: (item: number) => void
  /** Called with true when the user starts to turn the wheel, and with false when it has come to rest. */
  readonly onTurning?: (isTurning: boolean) => void
}

/** Number of rows that are rendered on either side of the middle. The outermost ones are fully transparent. */
const visibleRows = 3
/** Radius of the cylinder on which the rows lie, in rows. */
const radius = 6

/**
 * A wheel of a picker. Its rows are numbered without end, and a looping wheel shows each item in every `count`th row. So it
 * never has to jump back to the start.
 */
export function Wheel({ label, count, loops = false, value, textOf, isValid, onChanged, onTurning }: Props) {
  const id = useId()
  const wheel = useRef<HTMLDivElement>(null)
  const [first, last] = loops ? [-Infinity, Infinity] : [0, count - 1]
  const [spin] = useState(() => new WheelMotion({ position: value, first, last }))
  const [middle, setMiddle] = useState(spin.position)
  const [widest] = useState(() => longestText(Array.from({ length: count }, (_, item) => textOf(item))))
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const itemOf = (row: number) => ((row % count) + count) % count
  /** The item that the owner knows as the current one. */
  const reportedItem = useRef(value)

  const reportRow = useEffectEvent((row: number) => {
    const item = itemOf(row)
    if (item === reportedItem.current) return
    reportedItem.current = item
    onChanged(item)
  })
  const reportTurning = useEffectEvent((isTurning: boolean) => {
    if (!isTurning) redraw()
    onTurning?.(isTurning)
  })
  useEffect(() => {
    const element = wheel.current
    if (!element) return
    let lastRow = spin.nearest(spin.position)
    spin.onMove = () => {
      positionRows(element, spin.position)
      const row = spin.nearest(spin.position)
      setMiddle(row)
      const hasChanged = row !== lastRow
      lastRow = row
      if (!spin.isUserControlled) return
      if (hasChanged) haptics.selectionClick()
      // Before the wheel rests, because the next tap may confirm the item.
      reportRow(spin.targetRow)
    }
    spin.onTurning = reportTurning
    return enableWheelTurning(element, spin)
  }, [spin])

  const turnToItem = useEffectEvent((item: number) => {
    reportedItem.current = item
    const rowsAhead = itemOf(item - spin.targetRow)
    const isShorterBackwards = loops ? rowsAhead > count / 2 : item < spin.targetRow
    if (rowsAhead !== 0) spin.turn(spin.targetRow + rowsAhead - (isShorterBackwards ? count : 0))
  })
  // Runs after every render and every rest. The owner may have rejected the user's choice by passing the old value again.
  useEffect(() => {
    if (!spin.isUserControlled) turnToItem(value)
  })

  // Rows that were just added have no position yet.
  useLayoutEffect(() => {
    if (wheel.current) positionRows(wheel.current, spin.position)
  })

  const rows = Array.from({ length: 2 * visibleRows + 1 }, (_, index) => middle - visibleRows + index)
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
          // biome-ignore lint/a11y/useFocusableInteractive: the wheel has the focus and refers to its active row
          <div
            key={row}
            id={`${id}${row}`}
            data-row={row}
            role="option"
            aria-selected={row === middle}
            aria-posinset={itemOf(row) + 1}
            aria-setsize={count}
            className={`${styles.row} ${isValid?.(itemOf(row)) === false ? styles.invalid : ''}`}
          >
            {textOf(itemOf(row))}
          </div>
        ))}
    </div>
  )
}

const longestText = (texts: readonly string[]) =>
  texts.reduce((longestText, text) => (text.length > longestText.length ? text : longestText), '')

/** Positions the rows on a cylinder that is seen from the front. */
function positionRows(wheel: HTMLElement, position: number): void {
  for (const row of wheel.children) {
    if (!(row instanceof HTMLElement)) continue
    const distance = Number(row.dataset.row) - position
    const angle = clamp(distance / radius, -Math.PI / 2, Math.PI / 2)
    const flatness = Math.cos(angle)
    row.style.transform = `translateY(${Math.sin(angle) * radius * 100}%) scale(${0.75 + 0.25 * flatness})`
    row.style.opacity = String(1 - 0.36 * Math.abs(distance))
  }
}
