import { PermissionHelper } from '#app/device/permission_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { imagePickerStyles } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'
import { PreferenceSwitch } from './preference_switch.tsx'

/** Settings for photos that the user adds to an entry: how they are picked, converted and compressed. */
export function AddedPhotoSettings() {
  const config = useNotifier(diaryConfigStateProvider)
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
  return (
    <AppSection header={S.editPage}>
      <PreferenceSwitch field="compressImage" title={S.compressImage} subtitle={S.compressImageDesc} />
      <PreferenceSwitch field="convertHeicToJpgOnImport" title={S.convertHeic} subtitle={S.convertHeicDesc} />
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
  )
}
