/*
 * Offers the starter themes as pills and shows a larger sample of the chosen one. Each pill and
 * the sample have an AppTheme of their own around them, which gives them the colours of their
 * theme. The parent holds the choice: a tap reports an id, and the new `chosen` then changes both
 * the pressed pill and the sample.
 */
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { AppTheme } from '#app/theme/scoped_theme/app_theme.tsx'
import { type StarterTheme, starterThemes } from '#common/records/themes/starter_themes.ts'
import { S } from '#common/texts/s.ts'
import styles from './theme_step.module.css'
import { TitledStep } from './titled_step.tsx'

interface Props {
  readonly chosen: string
  readonly onChosen: (id: string) => void
}

/**
 * Onboarding step in which the user chooses a theme. Each theme is shown in its own colours, whichever theme the app is using.
 */
export function ThemeStep({ chosen, onChosen }: Props) {
  // `chosen` has to be one of these ids. With another id, no pill is pressed and the space for the
  // sample stays empty.
  const starters = starterThemes()
  return (
    <TitledStep title={S.onboardingTheme} subtitle={S.onboardingThemeDesc}>
      <div className={styles.picker}>
        <div className={styles.room}>
          {starters.map((starter) => starter.id === chosen && <Sample key={starter.id} {...starter} />)}
        </div>
        <div className={styles.pills}>
          {starters.map(({ id, theme }) => (
            <AppTheme key={id} theme={theme}>
              <button
                type="button"
                aria-pressed={id === chosen}
                className={styles.pill}
                onClick={() => onChosen(id)}
              >
                {theme.name}
              </button>
            </AppTheme>
          ))}
        </div>
      </div>
    </TitledStep>
  )
}

/**
 * The palette uses CSS variables, so it has to be inside AppTheme to get the colours of this
 * theme. The entry below it is only a drawing and is hidden from screen readers. As the caller
 * uses the id as key, choosing another theme mounts a new sample.
 */
function Sample({ theme, description }: StarterTheme) {
  return (
    <AppTheme theme={theme}>
      <div className={styles.sample}>
        <div className={styles.palette}>
          {['--primary', '--card', '--tag', '--background'].map((slot) => (
            <span key={slot} style={{ background: `var(${slot})` }} />
          ))}
          <CheckCircleIcon size={26} weight="fill" />
        </div>
        <b className={styles.name}>{theme.name}</b>
        <p className={styles.description}>{description}</p>
        <div className={styles.entry} aria-hidden>
          <span />
          <span />
          <span />
          <div>
            <i>{S.starterSampleLife}</i>
            <i>{S.starterSamplePhotos}</i>
          </div>
        </div>
      </div>
    </AppTheme>
  )
}
