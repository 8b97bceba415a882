import { useEffect, useEffectEvent, useId, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { enableDragTapAndKeys } from './enable_drag_tap_and_keys.ts'
import styles from './wheel.module.css'
import { WheelMotion } from './wheel_motion.ts'

interface Props {
  readonly label: string
  /** Number of items on the wheel. They are numbered from 0. It mustn't change after the first render. */
  readonly count: number
  /** Whether the wheel turns without end: its first item follows the last one. */
  readonly loops?: boolean
  /** The item in the middle of the wheel. If it changes, the wheel turns to it, but not while the user is turning the wheel. */
  readonly value: number
  readonly textOf: (item: number) => string
  /**
   * Returns whether an item can be chosen. Others are shown in a lighter colour. If the user turns to one, the parent component
   * passes another `value`.
   */
  readonly isValid?: (item: number) => boolean
  /**
   * Called with each item to which the user turns the wheel. After the wheel is released, this is the item on which it will
   * rest.
   */
  readonly onChanged: (item: number) => void
  /** Called with true when the user starts to turn the wheel, and with false when it has come to rest. */
  readonly onTurning?: (isTurning: boolean) => void
}

/** Number of rows of the wheel that are rendered above and below the middle. The outermost ones are fully transparent. */
const visibleRows = 3
/** The rows of the wheel lie on a cylinder. Its radius, in rows. */
const radius = 6

/**
 * A wheel on which the user chooses an item, for example a month. Its rows are numbered without end, and a looping wheel shows
 * each item in every `count`th row. So it never has to jump back to the start.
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
  /** The item that the parent component was last told, or has passed itself. */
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
      // Reports the item on which the wheel will rest while it still turns, because the next tap may confirm it.
      reportRow(spin.targetRow)
    }
    spin.onTurning = reportTurning
    return enableDragTapAndKeys(element, spin)
  }, [spin])

  const turnToItem = useEffectEvent((item: number) => {
    reportedItem.current = item
    const rowsAhead = itemOf(item - spin.targetRow)
    const isShorterBackwards = loops ? rowsAhead > count / 2 : item < spin.targetRow
    if (rowsAhead !== 0) spin.turn(spin.targetRow + rowsAhead - (isShorterBackwards ? count : 0))
  })
  // Runs after every render and whenever the wheel comes to rest. The parent component may have rejected the user's choice by
  // passing the old value again.
  useEffect(() => {
    if (!spin.isUserControlled) turnToItem(value)
  })

  // Rows of the wheel that were just added have no position yet.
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

/** Places the rows of a wheel on a cylinder that is seen from the front. */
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
