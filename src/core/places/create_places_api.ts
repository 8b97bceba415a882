/*
 * Passes place lookups on to `Places`, asking the locator for it on each call instead of upfront.
 */
import type { Locator } from '#core/locator.ts'
import { Places } from './places.ts'
import type { PlacesApi } from './places_api.ts'

export function createPlacesApi(locator: Locator): PlacesApi {
  return {
    resolve: (source, position) => locator.get(Places).resolve(source, position),
    mapApps: () => locator.get(Places).mapApps,
  }
}
