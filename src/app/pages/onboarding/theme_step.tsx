import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { AppTheme } from '#app/theme/app_theme.tsx'
import { type StarterTheme, starterThemes } from '#common/records/themes/starter_themes.ts'
import { StepScaffold } from './step_scaffold.tsx'
import styles from './theme_step.module.css'

interface Props {
  readonly chosen: string
  readonly onChosen: (id: string) => void
}

/** Every theme is drawn in its own colours, whichever is worn. */
export function ThemeStep({ chosen, onChosen }: Props) {
  return (
    <StepScaffold
      title="挑一套现在就想用的颜色"
      subtitle="点选后会直接切换当前 APP 主题；这些色调也会完整保存到自定义主题。"
    >
      <div className={styles.picker}>
        <div className={styles.room}>
          {starterThemes.map((starter) => starter.id === chosen && <Sample key={starter.id} {...starter} />)}
        </div>
        <div className={styles.pills}>
          {starterThemes.map(({ id, theme }) => (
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
    </StepScaffold>
  )
}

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
            <i>生活</i>
            <i>照片</i>
          </div>
        </div>
      </div>
    </AppTheme>
  )
}
