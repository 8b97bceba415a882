/*
 * Lists features of the app with an icon, a title and a description each. The step only informs:
 * it takes no props and reports nothing.
 */
import { ClockCounterClockwiseIcon } from '@phosphor-icons/react/ClockCounterClockwise'
import { ColumnsIcon } from '@phosphor-icons/react/Columns'
import { DatabaseIcon } from '@phosphor-icons/react/Database'
import { LayoutIcon } from '@phosphor-icons/react/Layout'
import { LockIcon } from '@phosphor-icons/react/Lock'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { TextAaIcon } from '@phosphor-icons/react/TextAa'
import { TextBIcon } from '@phosphor-icons/react/TextB'
import { S } from '#common/texts/s.ts'
import styles from './feature_list_step.module.css'
import { TitledStep } from './titled_step.tsx'

/**
 * Holds keys of S and not texts, so the texts are looked up while rendering. `as const` is needed
 * for that: without it, the keys would lose their literal types and `S[title]` wouldn't compile.
 * The title key is also the React key, so each title may appear only once.
 */
const features = [
  [DatabaseIcon, 'featureLocal', 'featureLocalDesc'],
  [TextAaIcon, 'featureFonts', 'featureFontsDesc'],
  [LayoutIcon, 'featureTemplates', 'featureTemplatesDesc'],
  [ShuffleIcon, 'featureReview', 'featureReviewDesc'],
  [ClockCounterClockwiseIcon, 'featureThatDay', 'featureThatDayDesc'],
  [ColumnsIcon, 'featureFiveYears', 'featureFiveYearsDesc'],
  [TextBIcon, 'featureRichText', 'featureRichTextDesc'],
  [LockIcon, 'featureLock', 'featureLockDesc'],
] as const

/** Onboarding step that lists features of the app, such as the lock. */
export function FeatureListStep() {
  // `scrolls` keeps the last features reachable when the list is higher than the available space.
  return (
    <TitledStep scrolls title={S.onboardingFeatures} subtitle={S.onboardingFeaturesDesc}>
      <ul className={styles.features}>
        {features.map(([Icon, title, description]) => (
          <li key={title} className={styles.feature}>
            <span className={styles.icon}>
              <Icon size={20} />
            </span>
            <span>
              <b>{S[title]}</b>
              <small>{S[description]}</small>
            </span>
          </li>
        ))}
      </ul>
    </TitledStep>
  )
}
