/** @type {'zh' | 'en'} */
const language = document.documentElement.lang === 'zh' ? 'zh' : 'en'
const locale = language === 'zh' ? 'zh-CN' : 'en-US'

export const uiTexts = {
  en: {
    print: 'Print',
    gathering: 'Loading pictures…',
    weathers: {
      ...{ sunny: 'Sunny', rain: 'Rain', cloud: 'Cloud', snow: 'Snow' },
      ...{ sunrise: 'Sunrise', sunset: 'Sunset', moonStars: 'MoonStars' },
    },
  },
  zh: {
    print: '打印',
    gathering: '正在载入图片…',
    weathers: {
      ...{ sunny: '晴', rain: '雨', cloud: '多云', snow: '雪' },
      ...{ sunrise: '日出', sunset: '日落', moonStars: '夜深' },
    },
  },
}[language]

/** @param {Intl.DateTimeFormatOptions} options */
const format = (options) => {
  const formatter = new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' })
  // Days are stored as midnight in UTC, whatever the time zone of the reader.
  return (/** @type {number} */ day) => formatter.format(day)
}

const weekday = format({ weekday: 'short' })
const dayOfMonth = format({ day: 'numeric' })

export const monthAndYear = format({ year: 'numeric', month: 'long' })
export const monthName = format({ month: language === 'zh' ? 'short' : 'long' })
export const yearName = format({ year: 'numeric' })

/**
 * Returns a day such as "Thu 1" or "1日 周四".
 * @param {number} day
 */
export const dayName = (day) =>
  language === 'zh' ? `${dayOfMonth(day)} ${weekday(day)}` : `${weekday(day)} ${dayOfMonth(day)}`
