import { LocationService } from '#app/device/location_service.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { autoLocationProvider } from '#app/state/preferences/auto_location.ts'

/**
 * Fills in the device's place in a new entry, if the user has turned that on. It asks no question and doesn't block the editor.
 */
export async function autofillLocation(): Promise<void> {
  const { ref } = AppGlobalRef
  if (!ref.read(autoLocationProvider)) return
  const info = ref.notifier(diaryEditInfoProvider)
  const id = ref.read(diaryEditInfoProvider)?.id
  // The place is only filled in if it is still empty: the user may have chosen one, or opened another entry, while the device
  // was being located.
  const isStillEmpty = () => {
    const diary = ref.read(diaryEditInfoProvider)
    return diary?.id === id && diary?.location === ''
  }
  if (!info.isNew || !isStillEmpty()) return
  const place = await LocationService.getCurrentLocation({ isAsking: false })
  if (place && place.name !== '' && isStillEmpty()) info.fillInPlace(place)
}
