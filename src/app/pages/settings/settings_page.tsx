import { useLanguage } from '#app/layers/language.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { customThemeFontConfigProvider } from '#app/theme/font_config.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import { AutoLocationOnNewDiary } from './auto_location_on_new_diary.tsx'

export function SettingsPage() {
  const language = useLanguage()
  return (
    <PageScaffold appBar={<VomoAppBar title={S.settings} />}>
      <AppSection>
        <AppListTile title={S.theme} onTap={NavigationHelper.goThemeSettings} />
        <FontCell />
        <AppListTile
          title={S.language}
          valueText={language === 'en' ? S.english : S.chinese}
          onTap={NavigationHelper.goLocale}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.homePage} onTap={NavigationHelper.goHomeSettings} />
        <AppListTile title={S.diaryCard} onTap={NavigationHelper.goDiaryCardSettings} />
      </AppSection>
      <AppSection header={S.editPage}>
        <AppListTile title={S.imageTab} onTap={NavigationHelper.goImageSettings} />
        <AutoLocationOnNewDiary />
        <AppListTile
          title={S.functionButtonSizeOrder}
          onTap={NavigationHelper.goCustomEditFunctionOrderPage}
        />
        <AppListTile title={S.buttonOrder} onTap={NavigationHelper.goCustomRichEditorOrderPage} />
        <ButtonArrangementMode />
        <AppListTile title={S.emoji} onTap={NavigationHelper.goEmoji} />
        <AppListTile title={S.mapleMood} onTap={() => NavigationHelper.goCalvorinMoodManagerEmoji(true)} />
        <AppListTile
          title={S.greenCalvorinMood}
          onTap={() => NavigationHelper.goCalvorinMoodManagerEmoji(false)}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.dataManagement} onTap={NavigationHelper.goSyncPage} />
        <AppListTile title={S.recycleBin} onTap={NavigationHelper.goTrashPage} />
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

/** How the buttons for words stand. */
function ButtonArrangementMode() {
  const config = useNotifier(diaryConfigStateProvider)
  const isGrid = useWatch(diaryConfigStateProvider, ({ editStyle }) => editStyle === 0)
  const choose = async () => {
    const style = await NavigationHelper.goCustomRichEditorStyleDialog()
    if (style) config.choose('editStyle', style)
  }
  return (
    <AppListTile
      title={S.buttonArrangementMode}
      valueText={isGrid ? S.grid : S.horizontalList}
      onTap={choose}
    />
  )
}

function FontCell() {
  // A theme may name letters that this device doesn't have.
  const isOfTheme = useWatch(customThemeFontConfigProvider, ({ value }) => Boolean(value))
  const open = () => {
    if (isOfTheme) ToastHelper.showToast(S.customThemeHasFont)
    else void NavigationHelper.goSelectFont()
  }
  return <AppListTile title={S.font} onTap={open} />
}
