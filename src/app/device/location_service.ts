import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Logger } from '#common/logging/logger.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { PermissionHelper } from './permission_helper.ts'

const logger = new Logger('LocationService')

const patience = 8000
const keys = {
  name: 'last_gps_location_name',
  place: 'last_gps_location',
  hint: 'location_upgrade_hint_shown',
}

/** Where the device is. */
export const LocationService = {
  /** Null when the person doesn't want it to be known, or nobody can tell. `isAsking` false asks the person nothing. */
  async getCurrentLocation({ isAsking = true } = {}): Promise<DiaryLocationExtra | null> {
    const mayKnow = isAsking
      ? PermissionHelper.checkLocationPermission
      : PermissionHelper.hasLocationPermission
    if (!(await mayKnow())) return null
    try {
      const { latitude, longitude, accuracy } = await position()
      const place = await core.places.resolve('auto', { latitude, longitude, accuracyM: accuracy })
      if (place) remember(place)
      return place
    } catch (error) {
      const isLate = error instanceof GeolocationPositionError && error.code === error.TIMEOUT
      logger.severe(`getCurrentLocation failed: ${(error as Error).message}`)
      return isLate ? whereItWas() : null
    }
  },

  /** Where it was last, without looking. */
  getLastCachedLocation(): DiaryLocationExtra | null {
    const [name, place] = [KVHelper.get(keys.name), KVHelper.get(keys.place)]
    if (typeof name !== 'string' || name === '') return null
    return { ...DiaryLocationExtra.fromDbJson(typeof place === 'string' ? place : ''), name }
  },

  /** Older versions lose the places of newer ones. Said once. */
  async showUpgradeHintIfNeeded(): Promise<void> {
    if (KVHelper.get(keys.hint) === true) return
    const hint = { title: S.warmTipKindTitle, content: S.locationUpgradeHint, confirm: S.gotIt }
    await NavigationHelper.showGotWarn(hint)
    void KVHelper.put(keys.hint, true)
  },
}

function position(): Promise<GeolocationCoordinates> {
  const wish = { enableHighAccuracy: true, timeout: patience }
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, wish),
  )
}

function remember(place: DiaryLocationExtra): void {
  void KVHelper.put(keys.name, place.name)
  void KVHelper.put(keys.place, DiaryLocationExtra.toDbJson(place))
}

async function whereItWas(): Promise<DiaryLocationExtra | null> {
  const last = LocationService.getLastCachedLocation()
  if (last?.latitude == null || last.longitude === null) return null
  const { latitude, longitude, accuracyM } = last
  const place = await core.places.resolve('cached', { latitude, longitude, accuracyM }).catch(() => null)
  return place ?? last
}
