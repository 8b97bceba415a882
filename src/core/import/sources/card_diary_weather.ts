import type { Json } from './json_record.ts'

/**
 * Weather names, each with the English or Chinese words and the codes of the weather service that stand for it. The first match
 * counts.
 */
const weathers: readonly (readonly [name: string, words: RegExp, codes: readonly string[]])[] = [
  ['rain', /rain|雨/, []],
  ['snow', /snow|雪/, []],
  ['fog', /fog|雾/, []],
  ['cloud', /cloud|阴|多云/, ['26', '27', '28', '29', '30', '44']],
  ['sunny', /sun|晴|hot/, ['31', '32', '33', '34', '36']],
]

export function cardDiaryWeather({ desc = '', icon = '', code = '' }: Json): string {
  const words = `${desc} ${icon}`.toLowerCase()
  const found = weathers.find(([, pattern, codes]) => pattern.test(words) || codes.includes(String(code)))
  return found?.[0] ?? ''
}
