/*
 * Builds an API whose functions ask the locator for `AddressFinder` at each call, so creating it
 * doesn't request one.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import { AddressFinder } from './address_finder.ts'
import type { PlacesApi } from './places_api.ts'

export function createPlacesApi(locator: ServiceLocator): PlacesApi {
  return {
    resolve: (source, position) => locator.get(AddressFinder).resolve(source, position),
    mapApps: () => locator.get(AddressFinder).mapApps,
  }
}
