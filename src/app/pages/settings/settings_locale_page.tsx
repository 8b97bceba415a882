/*
 * Marks the current language and passes a tapped one straight to setLocale. There is no draft and
 * no confirming step, and the sheet doesn't pop itself after a choice.
 */
import { useLanguage } from '#app/layers/language.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './settings_locale_page.module.css'

/** Sheet to choose the app's language. The language changes at once, and the sheet stays open. */
export function SettingsLocalePage() {
  // The marked choice follows the language in use and not a local copy of the last tap, so it
  // can't drift away from what the app shows.
  const language = useLanguage()
  const diaryConfig = useNotifier(diaryConfigStateProvider)
  return (
    <div className={styles.sheet}>
      <ScreenReaderTitle text={S.language} />
      <SingleChoiceSection
        choices={[
          { value: 'zh', title: S.chinese },
          { value: 'en', title: S.english },
        ]}
        chosen={language}
        onChosen={(chosen) => diaryConfig.setLocale(chosen)}
      />
      <AppSafeBottomSpace />
    </div>
  )
}
