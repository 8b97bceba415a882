import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Logger } from '#common/logging/logger.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { PermissionHelper } from './permission_helper.ts'

const logger = new Logger('LocationService')

const timeout = 8000
const keys = {
  name: 'last_gps_location_name',
  place: 'last_gps_location',
  hint: 'location_upgrade_hint_shown',
}

/** Finds out where the device is. */
export const LocationService = {
  /**
   * Returns the device's current place, or null if the user doesn't allow it or the place can't be found. If finding it takes
   * too long, returns the last known place. If `isAsking` is false, the user isn't asked for permission.
   */
  async getCurrentLocation({ isAsking = true } = {}): Promise<DiaryLocationExtra | null> {
    const hasPermission = isAsking
      ? PermissionHelper.checkLocationPermission
      : PermissionHelper.hasLocationPermission
    if (!(await hasPermission())) return null
    try {
      const { latitude, longitude, accuracy } = await currentPosition()
      const place = await core.places.resolve('auto', { latitude, longitude, accuracyM: accuracy })
      if (place) storeLastPlace(place)
      return place
    } catch (error) {
      const isTimeout = error instanceof GeolocationPositionError && error.code === error.TIMEOUT
      logger.severe(`getCurrentLocation failed: ${(error as Error).message}`)
      return isTimeout ? lastKnownPlace() : null
    }
  },

  /** Returns the last known place, without looking for the current one. */
  getLastCachedLocation(): DiaryLocationExtra | null {
    const [name, place] = [KVHelper.get(keys.name), KVHelper.get(keys.place)]
    if (typeof name !== 'string' || name === '') return null
    return { ...DiaryLocationExtra.fromDbJson(typeof place === 'string' ? place : ''), name }
  },

  /** Advises the user once to update the app on all devices, because older app versions lose the places of newer ones. */
  async showUpgradeHintIfNeeded(): Promise<void> {
    if (KVHelper.get(keys.hint) === true) return
    const hint = { title: S.warmTipKindTitle, content: S.locationUpgradeHint, confirm: S.gotIt }
    await NavigationHelper.showGotWarn(hint)
    void KVHelper.put(keys.hint, true)
  },
}

function currentPosition(): Promise<GeolocationCoordinates> {
  const options = { enableHighAccuracy: true, timeout }
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, options),
  )
}

function storeLastPlace(place: DiaryLocationExtra): void {
  void KVHelper.put(keys.name, place.name)
  void KVHelper.put(keys.place, DiaryLocationExtra.toDbJson(place))
}

async function lastKnownPlace(): Promise<DiaryLocationExtra | null> {
  const last = LocationService.getLastCachedLocation()
  if (last?.latitude == null || last.longitude === null) return null
  const { latitude, longitude, accuracyM } = last
  const place = await core.places.resolve('cached', { latitude, longitude, accuracyM }).catch(() => null)
  return place ?? last
}
