import { S } from '#common/texts/s.ts'

/** Weathers that have an icon. Any other weather of an entry is an emoji, or an empty string for none. */
export const weathers = ['sunny', 'rain', 'cloud', 'snow', 'sunrise', 'sunset', 'moonStars'] as const

export type Weather = (typeof weathers)[number]

export const Weather = {
  /** Returns undefined for any other text, even if only its case differs. */
  fromName: (name: string): Weather | undefined => weathers.find((weather) => weather === name),

  /** Returns the name in the user's language. */
  toWeather: (weather: Weather): string => S[weather],
}

/** Emoji that users can add to their own weathers. */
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
