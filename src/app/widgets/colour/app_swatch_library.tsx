import { PlusIcon } from '@phosphor-icons/react/Plus'
import { useEffect, useRef, useState } from 'react'
import { useTaps } from '#app/widgets/use_taps.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './app_swatch_library.module.css'

interface Props {
  /** In the person's order, each colour once. */
  readonly swatches: readonly number[]
  readonly onSwatchesChanged: (swatches: readonly number[]) => void
  readonly currentColor: number
  readonly onSelect: (color: number) => void
}

const most = 24
const doubleTap = 300
const tipTime = 2500

/** Colours to keep. A tap takes one, a double tap throws it away. */
export function AppSwatchLibrary({ swatches, currentColor, onSelect, onSwatchesChanged }: Props) {
  const [hasTip, setHasTip] = useState(false)
  useEffect(() => {
    if (!hasTip) return
    const timer = setTimeout(() => setHasTip(false), tipTime)
    return () => clearTimeout(timer)
  }, [hasTip])

  const remove = (color: number) => onSwatchesChanged(swatches.filter((other) => other !== color))
  const last = useRef({ color: -1, time: 0, before: currentColor })
  /** A tap counts at once. When a second one follows, the colour before it comes back. */
  const tap = (color: number) => {
    const time = performance.now()
    if (last.current.color === color && time - last.current.time < doubleTap) {
      remove(color)
      onSelect(last.current.before)
    } else {
      last.current = { color, time, before: currentColor }
      onSelect(color)
    }
  }
  return (
    <div className={styles.library}>
      {swatches.slice(0, most).map((color) => (
        <Swatch
          key={color}
          color={color}
          isCurrent={color === currentColor}
          onTap={() => tap(color)}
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
  readonly onLongPress: () => void
  readonly onRemove: () => void
}

function Swatch({ color, isCurrent, onTap, onLongPress, onRemove }: SwatchButtonProps) {
  return (
    <button
      type="button"
      className={`${styles.swatch} ${isCurrent ? styles.current : ''}`}
      style={{ background: ColorExt.toCss(color) }}
      aria-label={ColorExt.toHexString(color)}
      aria-pressed={isCurrent}
      onKeyDown={({ key }) => key === 'Delete' && onRemove()}
      {...useTaps({ onTap, onLongPress })}
    />
  )
}
