import { S } from '#common/texts/s.ts'

/** Kinds of weather that have an icon. For any other weather an entry stores an emoji, and without weather an empty string. */
export const weathers = ['sunny', 'rain', 'cloud', 'snow', 'sunrise', 'sunset', 'moonStars'] as const

export type Weather = (typeof weathers)[number]

export const Weather = {
  /** Returns the weather with this name, or undefined for any other text. Upper and lower case must be the same. */
  fromName: (name: string): Weather | undefined => weathers.find((weather) => weather === name),

  /** Returns the name of a weather in the user's language. */
  toWeather: (weather: Weather): string => S[weather],
}

/** Emoji that users can add to their own list of weathers. */
export const emojiWeatherChoices: readonly string[] = [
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
