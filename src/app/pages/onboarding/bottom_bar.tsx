/*
 * Draws the back button, the progress dots and the next button for the step it is given. It has no
 * state, and the parent decides what the buttons do.
 */
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './bottom_bar.module.css'

interface Props {
  readonly step: number
  readonly isCompleting: boolean
  readonly onPrevious: () => void
  readonly onNext: () => void
}

/** Buttons and progress dots of the onboarding. */
export function BottomBar({ step, isCompleting, onPrevious, onNext }: Props) {
  // Completing takes precedence over the step. On step 3, the last one counted from 0, the label
  // is `onboardingWrite` until saving starts, then `onboardingPreparing`.
  const next = isCompleting ? S.onboardingPreparing : step === 3 ? S.onboardingWrite : S.onboardingNext
  return (
    <div className={styles.bar}>
      <button
        type="button"
        className={styles.previous}
        disabled={step === 0 || isCompleting}
        onClick={onPrevious}
      >
        {S.onboardingBack}
      </button>
      <span className={styles.dots} role="img" aria-label={`${step + 1} / 4`}>
        {[0, 1, 2, 3].map((dot) => (
          <span key={dot} className={styles.dot} data-here={dot === step} />
        ))}
      </span>
      <span className={styles.next}>
        <AppButton text={next} isDisabled={isCompleting} onTap={onNext} />
      </span>
    </div>
  )
}
