/*
 * Turns coordinates into an address in up to three steps: a geocoding service if one is set, then
 * the nearest town, which a Chinese district replaces where the language and country allow it. A
 * failing service only makes the answer coarser. The result is null if the coordinates are out of
 * range or no town is near enough.
 */
import type { Address } from '#common/places/address.ts'
import { type MapApp, mapApps } from '#common/places/map_links.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { currentLanguage } from '#common/texts/language.ts'
import { now } from '#common/time/clock.ts'
import type { Services } from '#core/settings/service_keys.ts'
import type { Position } from './address_lookup_api.ts'
import { findChineseDistrict } from './chinese_districts.ts'
import { reverseGeocode } from './geocoder.ts'
import { NearestTownFinder } from './nearest_town_finder.ts'

/** Maximum distance in degrees to the nearest town. A position that is farther away, such as one at sea, has no address. */
const maxDegrees = 1

/** Finds the address of a position. Without a geocoding service, nothing is sent to other computers. */
export class AddressFinder {
  readonly #service: string
  readonly #towns = new NearestTownFinder()
  readonly mapApps: readonly MapApp[]

  constructor({ geocoder, mapApps: installed }: Pick<Services, 'geocoder' | 'mapApps'>) {
    this.#service = geocoder
    // Names that aren't in the common list are dropped. They are compared as they stand, so a
    // space after a comma would hide an app.
    this.mapApps = mapApps.filter((app) => installed.split(',').includes(app))
  }

  async resolve(source: string, position: Position): Promise<DiaryLocationExtra | null> {
    const { latitude, longitude, accuracyM = null } = position
    // Written as a negation so that NaN is refused too: each comparison with it is false.
    if (!(Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180)) return null
    const streetAddress =
      this.#service === ''
        ? undefined
        : await reverseGeocode(this.#service, position, currentLanguage()).catch(() => undefined)
    const address = streetAddress ?? (await this.#nearestTown(position))
    return address
      ? DiaryLocationExtra.of({ source, latitude, longitude, accuracyM, ...address, updatedAt: now() })
      : null
  }

  async #nearestTown(position: Position): Promise<Address | undefined> {
    const { name, region, country, degrees } = await this.#towns.nearest(position)
    if (degrees > maxDegrees) return undefined
    const language = currentLanguage()
    const isInChina = ['CN', 'HK', 'MO'].includes(country)
    // The country must be checked first, because the search returns the nearest district however
    // far away it is. Paris would get one as well.
    const district =
      language === 'zh' && isInChina && findChineseDistrict(position.latitude, position.longitude)
    if (district) {
      const { province, city, name } = district
      // 西湖区 becomes 西湖 and 浦东新区 becomes 浦东, but a name of two characters such as 郊区 stays whole,
      // as one character would say too little.
      const shorten = (part: string) => (part.length > 2 ? part.replace(/(市|区|县|新区)$/, '') : part)
      // Keeps 北京 and 北京市 from being joined to 北京北京市. An uncertain district has no name, and the
      // address then ends with the city.
      const whole = city.startsWith(province) ? city : province + city
      return { name: shorten(city) + shorten(name), formattedAddress: `中国${whole}${name}` }
    }
    const countryName = new Intl.DisplayNames([language], { type: 'region' }).of(country) ?? country
    // The set drops repetitions, as when a town is named like its region, and keeps the order from
    // small to large.
    return { name, formattedAddress: [...new Set([name, region, countryName])].filter(Boolean).join(', ') }
  }
}
