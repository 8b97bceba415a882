import { PermissionHelper } from '#app/device/permission_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { createAllCompressedCopies } from '#app/state/media/create_all_compressed_copies.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { imagePickerStyles } from '#common/records/preferences/diary_config.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'

/** Settings for showing pictures and for adding them to entries. */
export function ImageUISetting() {
  const config = useNotifier(diaryConfigStateProvider)
  const imageStyle = useWatch(diaryConfigStateProvider, (values) => values.imageStyle)
  const picker = useWatch(diaryConfigStateProvider, (values) =>
    valueAtOrFirst(imagePickerStyles, values.imagePickerStyle),
  )
  const choosePicker = async () => {
    const style = await NavigationHelper.chooseImagePicker()
    if (style) config.choose('imagePickerStyle', style)
  }
  const readPlaces = async (wanted: boolean) => {
    const isAllowed = wanted && (await PermissionHelper.checkAccessMediaLocationPermission())
    config.change('autoReadImageLocation', isAllowed)
  }
  const showFromCopies = async (wanted: boolean) => {
    if (wanted) await createAllCompressedCopies()
    config.change('useCompressImage', wanted)
  }
  const chooseStyle = async () => {
    const style = await NavigationHelper.chooseImageStyle()
    if (style) config.change('imageStyle', style)
  }
  return (
    <>
      <AppSection header={S.keepAppForegroundForImageProcessing}>
        <PreferenceSwitch
          field="useCompressImage"
          title={S.accelerateImageLoading}
          subtitle={S.accelerateImageLoadingDesc}
          onChanged={(value) => void showFromCopies(value)}
        />
      </AppSection>
      <AppSection header={S.imageLayout}>
        <AppListTile
          title={S.imageLayout}
          subtitle={S.imageLayoutDesc}
          valueText={imageStyle === 'grid' ? S.grid : S.personalized}
          onTap={chooseStyle}
        />
      </AppSection>
      <AppSection header={S.editPage}>
        <PreferenceSwitch field="compressImage" title={S.compressImage} subtitle={S.compressImageDesc} />
        <PreferenceSwitch
          field="convertHeicToJpgOnImport"
          title={S.convertHeic}
          subtitle={S.convertHeicDesc}
        />
        <PreferenceSwitch
          field="autoReadImageLocation"
          title={S.autoReadImageLocation}
          subtitle={S.autoReadImageLocationDesc}
          onChanged={(value) => void readPlaces(value)}
        />
        <PreferenceSwitch field="autoAlertImageTimes" title={S.autoAlertImageTime} />
        <AppListTile
          title={S.imagePicker}
          valueText={picker === 'wechat' ? S.wechatStyle : S.systemDefault}
          onTap={choosePicker}
        />
        <PreferenceSwitch
          field="useNewest10Images"
          title={S.autoDetectNewestImages}
          subtitle={S.autoDetectNewestImagesDesc}
        />
        <PreferenceSwitch
          field="useLivePhotoInAndroid"
          title={S.useLivePhotoFeature}
          subtitle={S.useLivePhotoFeatureDesc}
        />
        <PreferenceSwitch field="useLinkImage" title={S.supportLinkImage} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
