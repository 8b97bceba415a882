import { type Address, addressOfPlacemark, type Placemark } from '#common/places/address.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { decodeLikeBrowser, fetchWebPage } from '#core/links/fetch_web_page.ts'

const timeout = 6000

/**
 * Returns the street address of a position, which a geocoding service finds. The service must have the same API as Nominatim,
 * which anybody can run: `GET <address>?lat=…&lon=…` returns the parts of an address.
 */
export async function reverseGeocode(
  service: string,
  { latitude, longitude }: { readonly latitude: number; readonly longitude: number },
  language: string,
): Promise<Address | undefined> {
  const address = new URL(service)
  for (const [key, value] of Object.entries({ format: 'jsonv2', lat: latitude, lon: longitude })) {
    address.searchParams.set(key, String(value))
  }
  const headers = { 'Accept-Language': language, 'User-Agent': 'CalvorinDiary' }
  const answer = await fetchWebPage(address.href, { headers, timeout })
  const found = answer.status === 200 && tryParseJson(decodeLikeBrowser(answer))
  if (!isJsonObject(found) || !isJsonObject(found.address)) return undefined
  const result = addressOfPlacemark(placemarkOf(found.address, found.name))
  const fullAddress = found.display_name
  // `formattedAddress` has no spaces, as usual in Chinese. For addresses in other languages, the full address from the
  // geocoding service is used.
  const isSpaced =
    result && !/[\u4e00-\u9fa5]/.test(result.formattedAddress) && typeof fullAddress === 'string'
  return isSpaced ? { ...result, formattedAddress: fullAddress } : result
}

function placemarkOf(parts: Readonly<Record<string, unknown>>, name: unknown): Placemark {
  const first = (...keys: readonly string[]) => {
    const found = keys.map((key) => parts[key]).find((part) => typeof part === 'string' && part !== '')
    return typeof found === 'string' ? found : ''
  }
  return {
    name: typeof name === 'string' ? name : '',
    country: first('country'),
    administrativeArea: first('state', 'province', 'region'),
    locality: first('city', 'town', 'village', 'municipality'),
    subLocality: first('city_district', 'district', 'suburb', 'county'),
    thoroughfare: first('road', 'pedestrian'),
    subThoroughfare: first('house_number'),
  }
}
