/*
 * Shows a row of colours as buttons, with a button that appends the current colour. The list and
 * the current colour belong to the parent: adding and removing build a new array for
 * `onSwatchesChanged`, and the row changes once new props arrive. The only state kept here is
 * whether the tip is visible, which a long press turns on and a timer turns off.
 */
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { useEffect, useState } from 'react'
import { useTaps } from '#app/widgets/use_taps.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './app_swatch_library.module.css'
import { colorName } from './color_name.ts'

interface Props {
  /** In the person's order, each colour once. */
  readonly swatches: readonly number[]
  readonly onSwatchesChanged: (swatches: readonly number[]) => void
  readonly currentColor: number
  readonly onSelect: (color: number) => void
}

/**
 * Limits both the drawing and the adding: with 23 colours one more fits, with 24 the add button
 * disappears. Colours beyond the limit aren't drawn but stay in `swatches`.
 */
const most = 24
const tipTime = 2500

/** Colours to keep. A tap takes one, a double tap throws it away. */
export function AppSwatchLibrary({ swatches, currentColor, onSelect, onSwatchesChanged }: Props) {
  const [hasTip, setHasTip] = useState(false)
  // Another long press while the tip is visible doesn't change the state, so the timer isn't
  // restarted. The cleanup stops the timer on unmount.
  useEffect(() => {
    if (!hasTip) return
    const timer = setTimeout(() => setHasTip(false), tipTime)
    return () => clearTimeout(timer)
  }, [hasTip])

  const remove = (color: number) => onSwatchesChanged(swatches.filter((other) => other !== color))
  return (
    <div className={styles.library}>
      {swatches.slice(0, most).map((color) => (
        <Swatch
          key={color}
          color={color}
          isCurrent={color === currentColor}
          onTap={() => onSelect(color)}
          onDoubleTap={() => {
            remove(color)
            // The first tap has taken the colour; the one from before comes back.
            onSelect(currentColor)
          }}
          onLongPress={() => setHasTip(true)}
          onRemove={() => remove(color)}
        />
      ))}
      {swatches.length < most && (
        <button
          type="button"
          className={`${styles.swatch} ${styles.add}`}
          aria-label={S.add}
          disabled={swatches.includes(currentColor)}
          onClick={() => onSwatchesChanged([...swatches, currentColor])}
        >
          <PlusIcon size={16} weight="bold" />
        </button>
      )}
      {hasTip && (
        <span className={styles.tip} role="tooltip">
          {S.tapToSelectDoubleTapToRemove}
        </span>
      )}
    </div>
  )
}

interface SwatchButtonProps {
  readonly color: number
  readonly isCurrent: boolean
  readonly onTap: () => void
  readonly onDoubleTap: () => void
  readonly onLongPress: () => void
  readonly onRemove: () => void
}

/**
 * `onRemove` is taken out so that `taps` holds just the three callbacks for `useTaps`; the Delete
 * key calls it instead.
 */
function Swatch({ color, isCurrent, onRemove, ...taps }: SwatchButtonProps) {
  return (
    <button
      type="button"
      className={`${styles.swatch} ${isCurrent ? styles.current : ''}`}
      style={{ background: ColorExt.toCss(color) }}
      aria-label={colorName(color)}
      title={ColorExt.toHexString(color)}
      aria-pressed={isCurrent}
      onKeyDown={({ key }) => key === 'Delete' && onRemove()}
      {...useTaps(taps)}
    />
  )
}
