import { useLanguage } from '#app/layers/language.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './settings_locale_page.module.css'

/** The sheet stays open after a choice, and shows it at once. */
export function SettingsLocalePage() {
  const { titleId } = useLayer()
  const language = useLanguage()
  const diaryConfig = useNotifier(diaryConfigStateProvider)
  return (
    <section id={titleId} aria-label={S.language} className={styles.sheet}>
      <AppSection isOneOf>
        <AppCheckListTile
          title={S.chinese}
          selected={language === 'zh'}
          onChanged={() => diaryConfig.setLocale('zh')}
        />
        <AppCheckListTile
          title={S.english}
          selected={language === 'en'}
          onChanged={() => diaryConfig.setLocale('en')}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </section>
  )
}
