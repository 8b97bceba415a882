import type { Icon } from '@phosphor-icons/react'
import { CloudIcon } from '@phosphor-icons/react/Cloud'
import { CloudRainIcon } from '@phosphor-icons/react/CloudRain'
import { MoonStarsIcon } from '@phosphor-icons/react/MoonStars'
import { SnowflakeIcon } from '@phosphor-icons/react/Snowflake'
import { SunIcon } from '@phosphor-icons/react/Sun'
import { SunHorizonIcon } from '@phosphor-icons/react/SunHorizon'
import type { Weather } from '#common/records/entries/weather.ts'

const icons: Readonly<Record<Weather, Icon>> = {
  sunny: SunIcon,
  rain: CloudRainIcon,
  cloud: CloudIcon,
  snow: SnowflakeIcon,
  sunrise: SunHorizonIcon,
  sunset: SunHorizonIcon,
  moonStars: MoonStarsIcon,
}

/** Shows the icon of one of the seven kinds of weather. */
export function WeatherIcon({
  weather,
  size,
}: {
  readonly weather: Weather
  readonly size: number | string
}) {
  const Icon = icons[weather]
  return (
    // Snow has an outlined icon, because a filled snowflake would look like a disc.
    <Icon size={size} weight={weather === 'snow' ? 'bold' : 'fill'}>
      {weather === 'sunrise' && (
        <path
          d="M128 60V16M108 34l20-20 20 20"
          fill="none"
          stroke="currentColor"
          strokeWidth={16}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      )}
    </Icon>
  )
}
