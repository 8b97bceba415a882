/*
 * Shows the switch for compressed copies, the row for the picture layout, and the settings for
 * added photos. PreferenceSwitch shows the stored value of useCompressImage, but the handler given
 * to it replaces its own write, so showFromCopies has to store the new value itself.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AddedPhotoSettings } from '#app/pages/settings/added_photo_settings.tsx'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { createAllCompressedCopies } from '#app/state/media/create_all_compressed_copies.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Settings for how pictures are shown, and for pictures that are added to entries. */
export function ImageUISetting() {
  const config = useNotifier(diaryConfigStateProvider)
  // Any style other than 'grid' gets the personalized label in the row below.
  const imageStyle = useWatch(diaryConfigStateProvider, (values) => values.imageStyle)
  // The copies come first: if making them fails, the preference is never switched on. Until they
  // are done, the switch keeps showing the old value. Switching off skips this work and is stored
  // at once.
  const showFromCopies = async (wanted: boolean) => {
    if (wanted) await createAllCompressedCopies()
    config.change('useCompressImage', wanted)
  }
  const chooseStyle = async () => {
    // Without a style in the result nothing is written, and the current layout stays.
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
      <AddedPhotoSettings />
      <AppSafeBottomSpace />
    </>
  )
}
