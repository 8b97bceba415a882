import { PermissionHelper } from '#app/device/permission_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

type Switch =
  | 'useCompressImage'
  | 'compressImage'
  | 'convertHeicToJpgOnImport'
  | 'autoReadImageLocation'
  | 'autoAlertImageTimes'
  | 'useNewest10Images'
  | 'useLivePhotoInAndroid'
  | 'useLinkImage'

/** How pictures are shown, and what happens to those that are added. */
export function ImageUISetting() {
  const state = useNotifier(diaryConfigStateProvider)
  const config = useWatch(diaryConfigStateProvider)
  const row = (field: Switch, title: string, subtitle?: string) => (
    <AppSwitchListTile
      title={title}
      {...(subtitle !== undefined && { subtitle })}
      value={config[field]}
      onChanged={(value) => state.change(field, value)}
    />
  )
  const readPlaces = async (value: boolean) => {
    state.change(
      'autoReadImageLocation',
      value && (await PermissionHelper.checkAccessMediaLocationPermission()),
    )
  }
  const chooseStyle = async () => {
    const style = await NavigationHelper.chooseImageStyle()
    if (style) state.change('imageStyle', style)
  }
  return (
    <PageScaffold appBar={<VomoAppBar title={S.imageTab} />}>
      <AppSection>
        {row('useCompressImage', S.accelerateImageLoading, S.accelerateImageLoadingDesc)}
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.imageLayout}
          subtitle={S.imageLayoutDesc}
          valueText={config.imageStyle === 'grid' ? S.grid : S.personalized}
          onTap={chooseStyle}
        />
      </AppSection>
      <AppSection header={S.editPage}>
        {row('compressImage', S.compressImage, S.compressImageDesc)}
        {row('convertHeicToJpgOnImport', S.convertHeic, S.convertHeicDesc)}
        <AppSwitchListTile
          title={S.autoReadImageLocation}
          subtitle={S.autoReadImageLocationDesc}
          value={config.autoReadImageLocation}
          onChanged={(value) => void readPlaces(value)}
        />
        {row('autoAlertImageTimes', S.autoAlertImageTime)}
        {row('useNewest10Images', S.autoDetectNewestImages, S.autoDetectNewestImagesDesc)}
        {row('useLivePhotoInAndroid', S.useLivePhotoFeature, S.useLivePhotoFeatureDesc)}
        {row('useLinkImage', S.supportLinkImage)}
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
