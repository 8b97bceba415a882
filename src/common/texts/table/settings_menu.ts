import { publisherDetails } from '#common/texts/publisher_details.ts'
import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the first page of the settings. */
export const settingsMenuTexts = {
  ui: { en: 'Appearance', zh: '个性化' },
  qA: { en: 'Q & A', zh: '常见问题' },
  review: { en: 'Review', zh: '鼓励一下' },
  feedback: { en: 'Feedback', zh: '反馈建议' },
  xiaohongshu: { en: 'Xiaohongshu', zh: '小红书' },
  xiaohongshuAccount: {
    en: `${publisherDetails.xiaohongshuAccount} - Calvorin Diary`,
    zh: publisherDetails.xiaohongshuAccount,
  },
  onboardingDebug: { en: 'Onboarding', zh: '新手引导' },
  onboardingDebugDesc: {
    en: 'Choose your home style, theme, and favorite tags again',
    zh: '重新选择首页样式、主题和常用标签',
  },
  otherApps: { en: 'Our other apps', zh: '我们的其他APP' },
  pellvanBookletName: { en: 'Pellvan Booklet', zh: 'Pellvan书简' },
  pellvanBookletPromo: {
    en: 'Search for "Pellvan Booklet" in the App Store. Limited-time offer.',
    zh: '应用商店内搜索"Pellvan书简"，限时优惠中',
  },
  filingNumber: {
    en: `ICP Filing: ${publisherDetails.filingNumber}`,
    zh: `备案号：${publisherDetails.filingNumber}`,
  },
  notSet: { en: 'Not set', zh: '未设置' },

  // Language
  language: { en: 'Language', zh: '语言' },
  chinese: { en: 'Chinese', zh: '中文' },
  english: { en: 'English', zh: 'English' },
} as const satisfies TextTable
