import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'

/** A place as a geocoding service describes it. Parts that the service doesn't know are missing. */
export interface Placemark {
  readonly name?: string
  readonly street?: string
  readonly country?: string
  readonly administrativeArea?: string
  readonly subAdministrativeArea?: string
  readonly locality?: string
  readonly subLocality?: string
  readonly thoroughfare?: string
  readonly subThoroughfare?: string
}

export interface Address {
  /** Name of the place, short enough for a small label. */
  readonly name: string
  readonly formattedAddress: string
}

const maxNameLength = 18
const isCoordinate = DiaryLocationExtra.looksLikeCoordinateText
const withoutSpaces = (part = '') => part.replace(/\s+/g, '')

/**
 * Patterns for the parts of a Chinese address that its short form leaves out, since the user knows them: China, the province,
 * the city and the district.
 */
const regions = [/^中国/, /^.{1,12}?(省|自治区|特别行政区)/, /^.{1,12}?市/, /^.{1,12}?[区县]/]

/**
 * Returns the part of an address that names the place: the text before the first comma, without country, province, city and
 * district. Only the last 18 characters of a longer text are kept.
 */
export function compactLocationText(text: string): string {
  const whole = withoutSpaces(text)
  if (whole === '' || isCoordinate(whole)) return whole
  const first = whole.split(',').find(Boolean) ?? whole
  return regions.reduce((rest, region) => rest.replace(region, ''), first).slice(-maxNameLength)
}

/** Returns a short name for a place. Chinese addresses and texts with commas are shortened; any other name stays whole. */
export function shortPlaceName(text: string): string {
  const name = text.trim().replace(/\s+/g, ' ')
  return /[\u4e00-\u9fa5,]/.test(name) ? compactLocationText(name) : name
}

/** Returns the address that a geocoding service has found, or undefined if the service only knows the coordinates. */
export function addressOfPlacemark(placemark: Placemark): Address | undefined {
  const formattedAddress = findCompleteAddress(placemark) || joinParts(placemark)
  if (formattedAddress === '' || isCoordinate(formattedAddress)) return undefined
  const { name, street, thoroughfare = '', subThoroughfare = '', subLocality, locality } = placemark
  const names = [name, street, thoroughfare + subThoroughfare, subLocality, locality, formattedAddress]
  const found = names
    .map((text) => shortPlaceName(text ?? ''))
    .find((text) => text !== '' && !isCoordinate(text))
  return found ? { name: found, formattedAddress } : undefined
}

/**
 * Returns the part of a geocoding result that contains the whole address, or an empty string if there is none. Some services
 * write all parts of an address into one.
 */
function findCompleteAddress(placemark: Placemark): string {
  const { administrativeArea, subAdministrativeArea, locality, subLocality, thoroughfare, subThoroughfare } =
    placemark
  const all = [
    administrativeArea,
    subAdministrativeArea,
    locality,
    subLocality,
    thoroughfare,
    subThoroughfare,
  ]
  const parts = new Set(all.map(withoutSpaces).filter(Boolean))
  const isComplete = (text: string) =>
    text !== '' && !isCoordinate(text) && parts.size > 1 && [...parts].every((part) => text.includes(part))
  const address = [placemark.street, placemark.name].map(withoutSpaces).find(isComplete) ?? ''
  const country = withoutSpaces(placemark.country)
  return address === '' || address.includes(country) ? address : country + address
}

/** Joins the parts of an address, from the country to the house. A part that another one contains is left out. */
function joinParts(placemark: Placemark): string {
  const order = [
    placemark.country,
    placemark.administrativeArea,
    placemark.subAdministrativeArea,
    placemark.locality,
    placemark.subLocality,
    placemark.thoroughfare,
    placemark.subThoroughfare,
    placemark.street,
    placemark.name,
  ]
  const parts = order.map(withoutSpaces).reduce<string[]>((known, part) => {
    if (part === '' || known.some((other) => other.includes(part))) return known
    return [...known.filter((other) => !part.includes(other)), part]
  }, [])
  return parts.join('')
}

/** Returns the text that is shown for a place: the whole address if `isDetailed` is true, or else a short name. */
export function displayName(text: string, isDetailed: boolean, extra?: DiaryLocationExtra): string {
  const clean = (part = '') => part.trim().replace(/\s+/g, ' ')
  const [address, name] = [clean(extra?.formattedAddress), clean(extra?.name)]
  if (isDetailed) return address || name || clean(text)
  return shortPlaceName(name || clean(text) || address)
}
