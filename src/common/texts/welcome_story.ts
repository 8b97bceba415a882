import type { Language } from './language.ts'

const words = {
  en: {
    leadIn: 'There is an ancient Chinese poem:',
    verse: 'When shall we trim the candle at the western window, and speak of tonight’s rain in the hills?',
    meaning:
      'The poet keeps tonight’s rain for the evening when he can sit with you by the candle and talk about it.',
  },
  zh: {
    leadIn: '有诗云：',
    verse: '何当共剪西窗烛，却话巴山夜雨时',
    meaning: '诗人盼着重逢的那一晚，在烛光下把今夜的雨慢慢说给你听。',
  },
}

/**
 * Returns the body of an example entry for a new diary. It quotes an old verse and explains it, followed by the lines `more`.
 */
export function welcomeStory(language: Language, ...more: string[]): string {
  const { leadIn, verse, meaning } = words[language]
  return JSON.stringify([
    { insert: `${leadIn}\n${verse} ` },
    { insert: '\n', attributes: { blockquote: true } },
    { insert: `${[meaning, ...more].join('\n')}\n` },
  ])
}
