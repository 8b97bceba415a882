/*
 * Shows the picture settings: the use of compressed copies, the layout on cards, and what is done
 * with pictures while editing. Most switches write their preference directly through
 * PreferenceSwitch. Two are wired by hand because work has to finish before the write: making the
 * copies, and asking for a permission. All of them share the one diary config, which this
 * component watches as a whole.
 */
import { PermissionHelper } from '#app/device/permission_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { compressImages } from '#app/state/media/compress_images.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import { PreferenceSwitch } from './preference_switch.tsx'

/** How pictures are shown, and what happens to those that are added. */
export function ImageUISetting() {
  const state = useNotifier(diaryConfigStateProvider)
  const config = useWatch(diaryConfigStateProvider)
  // The value to store is worked out before change is called. Switching off stops at the && and
  // stores false without asking for anything. Switching on stores the answer of the permission
  // check, so a false answer leaves the preference off.
  const readPlaces = async (value: boolean) => {
    state.change(
      'autoReadImageLocation',
      value && (await PermissionHelper.checkAccessMediaLocationPermission()),
    )
  }
  // The preference is switched on only after compressImages has finished; if that fails, the line
  // after it never runs and the old value stays. Switching off needs no such work.
  const showFromCopies = async (value: boolean) => {
    if (value) await compressImages()
    state.change('useCompressImage', value)
  }
  const chooseStyle = async () => {
    // The result may be empty, and then the layout isn't changed. The row's label knows two cases:
    // 'grid', and personalized for everything else.
    const style = await NavigationHelper.chooseImageStyle()
    if (style) state.change('imageStyle', style)
  }
  return (
    <>
      <AppSection header={S.keepAppForegroundForImageProcessing}>
        <AppSwitchListTile
          title={S.accelerateImageLoading}
          subtitle={S.accelerateImageLoadingDesc}
          value={config.useCompressImage}
          onChanged={(value) => void showFromCopies(value)}
        />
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
        <PreferenceSwitch field="compressImage" title={S.compressImage} subtitle={S.compressImageDesc} />
        <PreferenceSwitch
          field="convertHeicToJpgOnImport"
          title={S.convertHeic}
          subtitle={S.convertHeicDesc}
        />
        <AppSwitchListTile
          title={S.autoReadImageLocation}
          subtitle={S.autoReadImageLocationDesc}
          value={config.autoReadImageLocation}
          onChanged={(value) => void readPlaces(value)}
        />
        <PreferenceSwitch field="autoAlertImageTimes" title={S.autoAlertImageTime} />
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
