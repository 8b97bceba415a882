import { BackspaceIcon } from '@phosphor-icons/react/Backspace'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ignoreClickOfThisPress } from '#app/layers/double_taps.ts'
import { loadOrToast } from '#app/layers/toast_on_failure.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './pin_pad.module.css'

interface Props {
  readonly heading: string
  /** Number of digits in the passcode. */
  readonly count: number
  /** Called with the entered passcode. Returns whether it was right. The keypad accepts no more digits until then. */
  readonly onCode: (digits: string) => Promise<boolean> | boolean
  /** Whether the keypad is disabled, after too many wrong passcodes. */
  readonly isDisabled?: boolean
  /** Optional button to the left of the 0 key. */
  readonly beside?: ReactNode
  readonly below?: ReactNode
}

/** Time in ms for which the dots of the keypad show that the passcode was wrong. */
const shakeDuration = 300

/** Keypad on the screen for entering a passcode. It also accepts digits from a keyboard. */
export function PinPad({ heading, count, onCode, isDisabled = false, beside, below }: Props) {
  const [digits, setDigits] = useState('')
  const [isWrong, setIsWrong] = useState(false)
  /** Digits typed so far. They are kept in a ref, because two digits may arrive before the next render. */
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
    // Catches errors of the passcode check. Otherwise the keypad would accept no more digits and keep the owner out.
    await loadOrToast(async () => {
      isRight = await onCode(typed.current)
    })
    if (!isRight) {
      setIsWrong(true)
      await new Promise((resolve) => setTimeout(resolve, shakeDuration))
      setIsWrong(false)
    }
    show('')
    isBusy.current = false
  }
  const enter = (digit: string) => {
    if (isDisabled || isBusy.current || typed.current.length >= count) return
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
        // Ignores repeats of a key that is held down. A cat on the keyboard would otherwise enter wrong passcodes until the
        // owner has to wait.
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
    <PadKey key={digit} label={digit} isDisabled={isDisabled} onPress={() => enter(digit)}>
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
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot has no other identity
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
  readonly isDisabled?: boolean
  readonly children: ReactNode
}

/**
 * Key of the passcode keypad. It reacts to pointerdown, because click events come too late for somebody who types with two
 * thumbs.
 */
function PadKey({ label, onPress, isBare = false, isDisabled = false, children }: KeyProps) {
  return (
    <button
      type="button"
      className={styles.key}
      aria-label={label}
      data-bare={isBare}
      disabled={isDisabled}
      onPointerDown={({ button }) => {
        if (button !== 0) return
        // The keypad may close before the finger is lifted. The click that follows must not hit the page below.
        ignoreClickOfThisPress()
        onPress()
      }}
      // Handles only clicks from the keyboard or a screen reader, which come without a pointer.
      onClick={({ detail }) => detail === 0 && onPress()}
    >
      {children}
    </button>
  )
}
