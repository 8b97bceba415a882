import { BackspaceIcon } from '@phosphor-icons/react/Backspace'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ignoreClickOfThisPress } from '#app/layers/taps.ts'
import { loadOrToast } from '#app/layers/toast_on_failure.ts'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './pin_pad.module.css'

interface Props {
  readonly heading: string
  /** How many digits make a code. */
  readonly count: number
  /** Says whether it was right. The pad takes no digits meanwhile, and none after the last right code. */
  readonly onCode: (digits: string) => Promise<boolean> | boolean
  /** For now no code counts. */
  readonly isIdle?: boolean
  /** Stands beside the 0. */
  readonly beside?: ReactNode
  readonly below?: ReactNode
}

/** So long the dots show that a code was wrong. */
const shaking = 300

/** Ten keys and a row of dots. A keyboard types into it as well. */
export function PinPad({ heading, count, onCode, isIdle = false, beside, below }: Props) {
  const [digits, setDigits] = useState('')
  const [isWrong, setIsWrong] = useState(false)
  /** Two digits may come before anything is drawn anew. */
  const typed = useRef('')
  const isBusy = useRef(false)
  const pad = useRef<HTMLDivElement>(null)

  const show = (next: string) => {
    typed.current = next
    setDigits(next)
  }
  const check = async () => {
    isBusy.current = true
    let isRight = true
    // A pad that stayed busy would keep out its owner.
    await loadOrToast(async () => {
      isRight = await onCode(typed.current)
    })
    if (!isRight) {
      setIsWrong(true)
      await new Promise((resolve) => setTimeout(resolve, shaking))
      setIsWrong(false)
    }
    show('')
    isBusy.current = false
  }
  const enter = (digit: string) => {
    if (isIdle || isBusy.current || typed.current.length >= count) return
    show(typed.current + digit)
    if (typed.current.length === count) void check()
  }
  const removeLast = () => {
    if (!isBusy.current) show(typed.current.slice(0, -1))
  }

  const onKey = useRef<(event: KeyboardEvent) => void>(undefined)
  useEffect(() => {
    onKey.current = (event) => {
      const { key, ctrlKey, metaKey, altKey, repeat } = event
      if (ctrlKey || metaKey || altKey || pad.current?.closest('[inert]')) return
      if (/^\d$/.test(key)) {
        // A cat that lies on a key would cost its owner a quarter of an hour.
        if (!repeat) enter(key)
      } else if (key === 'Backspace') removeLast()
      else if (key !== 'Escape') return
      event.preventDefault()
      event.stopPropagation()
    }
  })
  useEffect(() => {
    const type = (event: KeyboardEvent) => onKey.current?.(event)
    window.addEventListener('keydown', type, { capture: true })
    return () => window.removeEventListener('keydown', type, { capture: true })
  }, [])

  const key = (digit: string) => (
    <PadKey key={digit} label={digit} isIdle={isIdle} onPress={() => enter(digit)}>
      {digit}
    </PadKey>
  )
  return (
    <div ref={pad} className={styles.pad}>
      <CalvorinView size={34} />
      <h1 className={styles.heading} aria-live="polite">
        {heading}
      </h1>
      <div
        className={styles.dots}
        data-wrong={isWrong}
        role="img"
        aria-label={`${digits.length} / ${count}`}
        style={{ gap: Math.min(24, 200 / count) }}
      >
        {Array.from({ length: count }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          <span key={index} className={styles.dot} data-full={index < digits.length} />
        ))}
      </div>
      <div className={styles.keys}>
        {['1', '2', '3', '4', '5', '6', '7', '8', '9'].map(key)}
        <span className={styles.place}>{beside}</span>
        {key('0')}
        <span className={styles.place}>
          {digits !== '' && (
            <PadKey label={S.delete} isBare onPress={removeLast}>
              <BackspaceIcon size={30} />
            </PadKey>
          )}
        </span>
      </div>
      <div className={styles.below}>{below}</div>
    </div>
  )
}

interface KeyProps {
  readonly label: string
  readonly onPress: () => void
  readonly isBare?: boolean
  readonly isIdle?: boolean
  readonly children: ReactNode
}

/** Counts when the finger comes down: two thumbs are faster than the clicks that a browser makes of them. */
function PadKey({ label, onPress, isBare = false, isIdle = false, children }: KeyProps) {
  return (
    <button
      type="button"
      className={styles.key}
      aria-label={label}
      data-bare={isBare}
      disabled={isIdle}
      onPointerDown={({ button }) => {
        if (button !== 0) return
        // The page may be gone before the finger is.
        ignoreClickOfThisPress()
        onPress()
      }}
      // That of a key, or of a screen reader.
      onClick={({ detail }) => detail === 0 && onPress()}
    >
      {children}
    </button>
  )
}
