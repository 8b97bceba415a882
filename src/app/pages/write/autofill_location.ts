import { LocationService } from '#app/device/location_service.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { autoLocationProvider } from '#app/state/preferences/auto_location.ts'

/** Fills in where a new entry is written, when the person wants that. Asks nothing, and keeps nobody from writing. */
export async function autofillLocation(): Promise<void> {
  const { ref } = AppGlobalRef
  if (!ref.read(autoLocationProvider)) return
  const info = ref.notifier(diaryEditInfoProvider)
  const id = ref.read(diaryEditInfoProvider)?.id
  // It may be saved by the time that the device has found itself.
  const hasRoom = () => {
    const diary = ref.read(diaryEditInfoProvider)
    return diary?.id === id && diary?.location === ''
  }
  if (!info.isNew || !hasRoom()) return
  const place = await LocationService.getCurrentLocation({ isAsking: false })
  if (place && place.name !== '' && hasRoom()) info.fillInPlace(place)
}
