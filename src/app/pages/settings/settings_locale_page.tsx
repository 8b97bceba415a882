import { S } from '../../../common/texts/s.ts'
import { useLanguage } from '../../layers/language.ts'
import { setLocale } from '../../navigation/diary_preference.ts'
import { AppCheckListTile } from '../../widgets/app_check_list_tile.tsx'
import { AppSafeBottomSpace } from '../../widgets/app_safe_bottom_space.tsx'
import { AppSection } from '../../widgets/app_section.tsx'
import styles from './settings_locale_page.module.css'

/** The sheet stays open after a choice, and shows it at once. */
export function SettingsLocalePage() {
  const language = useLanguage()
  return (
    <div className={styles.sheet}>
      <AppSection>
        <AppCheckListTile title={S.chinese} selected={language === 'zh'} onChanged={() => setLocale('zh')} />
        <AppCheckListTile title={S.english} selected={language === 'en'} onChanged={() => setLocale('en')} />
      </AppSection>
      <AppSafeBottomSpace />
    </div>
  )
}
