/*
 * Shows whether the edited entry has a location and lets the user select one. Both gestures write
 * through the notifier of `diaryEditInfoProvider`, which the button's state watches, so a change
 * shows at once.
 */
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { LocationService } from '#app/device/location_service.ts'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { S } from '#common/texts/s.ts'

export const locationButton: EditButton = {
  id: 'location',
  label: () => S.location,
  icon: MapPinIcon,
  useButtonState: () => ({ isSet: useWatch(diaryEditInfoProvider, (diary) => !!diary?.location) }),
  async onTap({ ref }) {
    // Awaited, so the hint is done before the location page opens.
    await LocationService.showUpgradeHintIfNeeded()
    const place = await NavigationHelper.selectLocation()
    // Without a selected place the entry keeps its location.
    if (place) ref.notifier(diaryEditInfoProvider).changeLocation(place.text, place.extra)
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeLocation(''),
}
