import { useLanguage } from '#app/layers/language.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { ChoiceSection } from '#app/widgets/rows/choice_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './settings_locale_page.module.css'

/** The sheet stays open after a choice, and shows it at once. */
export function SettingsLocalePage() {
  const { titleId } = useLayer()
  const language = useLanguage()
  const diaryConfig = useNotifier(diaryConfigStateProvider)
  return (
    <section id={titleId} aria-label={S.language} className={styles.sheet}>
      <ChoiceSection
        choices={[
          { value: 'zh', title: S.chinese },
          { value: 'en', title: S.english },
        ]}
        chosen={language}
        onChosen={(chosen) => diaryConfig.setLocale(chosen)}
      />
      <AppSafeBottomSpace />
    </section>
  )
}
