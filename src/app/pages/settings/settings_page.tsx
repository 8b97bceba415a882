import { S } from '../../../common/texts/s.ts'
import { useLanguage } from '../../layers/language.ts'
import { NavigationHelper } from '../../navigation/navigation_helper.tsx'
import { AppListTile } from '../../widgets/app_list_tile.tsx'
import { AppSafeBottomSpace } from '../../widgets/app_safe_bottom_space.tsx'
import { AppSection } from '../../widgets/app_section.tsx'
import { PageScaffold } from '../../widgets/page_scaffold.tsx'
import { VomoAppBar } from '../../widgets/vomo_app_bar.tsx'

export function SettingsPage() {
  const language = useLanguage()
  return (
    <PageScaffold appBar={<VomoAppBar title={S.settings} />}>
      <AppSection>
        <AppListTile title={S.theme} onTap={NavigationHelper.goThemeSettings} />
        <AppListTile
          title={S.language}
          valueText={language === 'en' ? S.english : S.chinese}
          onTap={NavigationHelper.goLocale}
        />
      </AppSection>
      <AppSection>
        {/* For those who build the diary: a name of the code, not a text. */}
        <AppListTile title="GalleryPage" onTap={NavigationHelper.goGallery} />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
