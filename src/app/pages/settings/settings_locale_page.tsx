import { S } from '../../../common/texts/s.ts'
import { useLanguage } from '../../layers/language.ts'
import { useNotifier } from '../../providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '../../state/diary_config_state.ts'
import { AppCheckListTile } from '../../widgets/app_check_list_tile.tsx'
import { AppSafeBottomSpace } from '../../widgets/app_safe_bottom_space.tsx'
import { AppSection } from '../../widgets/app_section.tsx'
import styles from './settings_locale_page.module.css'

/** The sheet stays open after a choice, and shows it at once. */
export function SettingsLocalePage() {
  const language = useLanguage()
  const diaryConfig = useNotifier(diaryConfigStateProvider)
  return (
    <div className={styles.sheet}>
      <AppSection>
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
    </div>
  )
}
