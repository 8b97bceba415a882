import { S } from '#common/texts/s.ts'

/** The weathers that have an icon. Every other weather of an entry is an emoji, or the empty text for none. */
export const weathers = ['sunny', 'rain', 'cloud', 'snow', 'sunrise', 'sunset', 'moonStars'] as const

export type Weather = (typeof weathers)[number]

export const Weather = {
  /** Nothing for a name that is none of the seven, whatever its letter case. */
  fromName: (name: string): Weather | undefined => weathers.find((weather) => weather === name),

  /** As the person reads it. */
  toWeather: (weather: Weather): string => S[weather],
}

/** What people can choose their own weathers from. */
export const offeredEmojiWeathers: readonly string[] = [
  '🌤',
  '⛅',
  '🌥',
  '🌦',
  '🌧',
  '⛈️',
  '🌩',
  '🌞',
  '☀️',
  '🌅',
  '🌄',
  '🌇',
  '🌆',
  '🌻',
  '🔆',
  '🌝',
  '🌛',
  '🌜',
  '🌚',
  '🌙',
  '🌕',
  '🌖',
  '🌗',
  '🌘',
  '🌑',
  '🌒',
  '🌓',
  '🌔',
  '⭐',
  '🌟',
  '✨',
  '💫',
  '🌠',
  '🌃',
  '🏙️',
  '🌉',
  '⚡',
  '❄',
  '🌨',
  '⛄',
  '🌬',
  '💨',
  '🌪',
  '🌫',
  '🌈',
  '☔',
  '💧',
  '💦',
  '🌊',
  '🧣',
  '🧤',
  '🌂',
  '🥵',
  '🥶',
  '🧊',
]
