import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** The way to every setting. */
export function SettingsPage() {
  return (
    <PageScaffold appBar={<VomoAppBar title={S.settings} />}>
      <AppSection>
        <AppListTile title={S.ui} onTap={() => NavigationHelper.goUISettings()} />
        <AppListTile title={S.dataManagement} onTap={NavigationHelper.goSyncPage} />
        <AppListTile title={S.recycleBin} onTap={NavigationHelper.goTrashPage} />
      </AppSection>
      <AppSection>
        <AppListTile title={S.about} onTap={NavigationHelper.goAbout} />
      </AppSection>
      {showsGallery() && (
        <AppSection>
          <AppListTile title="GalleryPage" onTap={NavigationHelper.goGallery} />
        </AppSection>
      )}
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/** Only those who build the diary want its controls; they set this item in the browser's console. */
function showsGallery(): boolean {
  return localStorage.getItem('GalleryPage') !== null
}
