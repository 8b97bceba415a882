/*
 * Lists saved colours as buttons for selecting and removing, followed by a button that saves the
 * current colour. Nothing is stored here: each change goes to the parent as a new array, and the
 * list is drawn from the props that come back. A long press shows a tooltip about the gestures,
 * which a timer hides again.
 */
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { useEffect, useState } from 'react'
import { colorName } from '#app/widgets/colour/color_name.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './app_swatch_library.module.css'

interface Props {
  /** The user's saved colours in their order, without duplicates. */
  readonly swatches: readonly number[]
  readonly onSwatchesChanged: (swatches: readonly number[]) => void
  readonly currentColor: number
  readonly onSelect: (color: number) => void
}

/**
 * At this length the add button is no longer rendered. If the parent passes a longer list, say 30
 * colours, the last 6 aren't drawn, but adding or removing never cuts them off.
 */
const maxSwatches = 24
const tooltipTime = 2500

/** The list of the user's saved colours. A tap selects one, a double tap removes it. */
export function AppSwatchLibrary({ swatches, currentColor, onSelect, onSwatchesChanged }: Props) {
  const [hasTooltip, setHasTooltip] = useState(false)
  // Runs when the tooltip appears or disappears, and the cleanup clears the timer if the component
  // unmounts first. A long press while the tooltip is visible doesn't extend its time.
  useEffect(() => {
    if (!hasTooltip) return
    const timer = setTimeout(() => setHasTooltip(false), tooltipTime)
    return () => clearTimeout(timer)
  }, [hasTooltip])

  // Compares by value, which removes exactly one entry because the list has no duplicates. The
  // colours are also the React keys, which must be unique.
  const remove = (color: number) => onSwatchesChanged(swatches.filter((other) => other !== color))
  return (
    <div className={styles.library}>
      {swatches.slice(0, maxSwatches).map((color) => (
        <Swatch
          key={color}
          color={color}
          isCurrent={color === currentColor}
          onTap={() => onSelect(color)}
          onDoubleTap={() => {
            remove(color)
            // The first tap of the double tap has selected the colour that is now removed. This selects the previous colour
            // again.
            onSelect(currentColor)
          }}
          onLongPress={() => setHasTooltip(true)}
          onRemove={() => remove(color)}
        />
      ))}
      {swatches.length < maxSwatches && (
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
      {hasTooltip && (
        <span className={styles.tooltip} role="tooltip">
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
 * The rest object `taps` carries the three gesture callbacks to `useTaps`. Its result is spread
 * last, so it would replace a prop of the same name set above it.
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
