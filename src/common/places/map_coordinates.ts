/** A rectangle on the map: latitudes and longitudes of its north-west and south-east corners, in degrees. */
type Box = readonly [north: number, west: number, south: number, east: number]

/** Areas in which Chinese maps shift all coordinates, as Chinese law requires. */
const shiftedAreas: readonly Box[] = [
  [49.2204, 79.4462, 42.8899, 96.33],
  [54.1415, 109.6872, 39.3742, 135.0002],
  [42.8899, 73.1246, 29.5297, 124.143255],
  [29.5297, 82.9684, 26.7186, 97.0352],
  [29.5297, 97.0253, 20.414096, 124.367395],
  [20.414096, 107.975793, 17.871542, 111.744104],
]
const exceptions: readonly Box[] = [
  [25.398623, 119.921265, 21.785006, 122.497559],
  [22.284, 101.8652, 20.0988, 106.665],
  [21.5422, 106.4525, 20.4878, 108.051],
  [55.8175, 109.0323, 50.3257, 119.127],
  [55.8175, 127.4568, 49.5574, 137.0227],
  [44.8922, 131.2662, 42.5692, 137.0227],
  // Hong Kong, where maps aren't shifted. Two boxes fit its border better than one.
  [22.5, 113.83, 22.13, 114.45],
  [22.55, 114.14, 22.5, 114.45],
]

const radius = 6_378_245
const eccentricitySquared = 0.006693421622965943
const { PI, abs, atan2, cos, hypot, sin, sqrt } = Math

interface MapPoint {
  readonly latitude: number
  readonly longitude: number
  readonly coordinateSystem: 'wgs84' | 'gcj02' | 'bd09'
}

/** Converts GPS coordinates to the shifted ones of Chinese maps. Outside mainland China coordinates stay the same. */
export function gcj02FromWgs84(latitude: number, longitude: number): MapPoint {
  const contains = ([north, west, south, east]: Box) =>
    latitude <= north && latitude >= south && longitude >= west && longitude <= east
  if (!shiftedAreas.some(contains) || exceptions.some(contains))
    return { latitude, longitude, coordinateSystem: 'wgs84' }
  const [x, y] = [longitude - 105, latitude - 35]
  const waves = ((20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * 2) / 3
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    waves +
    ((20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * 2) / 3 +
    ((160 * sin((y / 12) * PI) + 320 * sin((y * PI) / 30)) * 2) / 3
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    waves +
    ((20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * 2) / 3 +
    ((150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * 2) / 3
  const angle = (latitude / 180) * PI
  const bend = 1 - eccentricitySquared * sin(angle) ** 2
  return {
    latitude: latitude + (north * 180) / (((radius * (1 - eccentricitySquared)) / (bend * sqrt(bend))) * PI),
    longitude: longitude + (east * 180) / ((radius / sqrt(bend)) * cos(angle) * PI),
    coordinateSystem: 'gcj02',
  }
}

/** Converts GPS coordinates to those of Baidu Maps, which are shifted once more than those of other Chinese maps. */
export function bd09FromWgs84(latitude: number, longitude: number): MapPoint {
  const point = gcj02FromWgs84(latitude, longitude)
  if (point.coordinateSystem === 'wgs84') return point
  const turn = (PI * 3000) / 180
  const distance = hypot(point.longitude, point.latitude) + 0.00002 * sin(point.latitude * turn)
  const angle = atan2(point.latitude, point.longitude) + 0.000003 * cos(point.longitude * turn)
  return {
    latitude: distance * sin(angle) + 0.006,
    longitude: distance * cos(angle) + 0.0065,
    coordinateSystem: 'bd09',
  }
}
