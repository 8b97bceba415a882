/*
 * Forwards place lookups to `AddressFinder`, which is requested from the locator at each call, not
 * when the API is created.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import { AddressFinder } from './address_finder.ts'
import type { AddressLookupApi } from './address_lookup_api.ts'

export function createAddressLookupApi(locator: ServiceLocator): AddressLookupApi {
  return {
    resolve: (source, position) => locator.get(AddressFinder).resolve(source, position),
    mapApps: () => locator.get(AddressFinder).mapApps,
  }
}
