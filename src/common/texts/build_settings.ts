/** What a build says of those who publish it. Put your own in before you publish one. */
export const buildSettings = {
  weChatAccount: 'Calvorin日记',
  xiaohongshuAccount: 'Calvorin日记',
  filingNumber: '京ICP备00000000号-1',
  /** Shows a person what a link looks like. */
  exampleLink: 'https://www.example.com',
  /** Explains how a theme grows from one colour. */
  magicThemeHelp: 'https://www.example.com/magic-theme',
  /** Tells how each of the other diaries is exported, and what of it comes in. */
  importHelp: 'https://www.example.com/import',
  /** Tells how exported pages become a PDF. */
  exportHtmlHelp: 'https://www.example.com/export-pdf',
  /** Explains the themes that people make. */
  customThemeHelp: 'https://www.example.com/custom-theme',
  /** Explains how fonts come into the diary. */
  fontHelp: 'https://www.example.com/fonts',
  /** Explains the theme market. */
  themeMarketHelp: 'https://www.example.com/theme-market',
  /** Explains templates. */
  templateHelp: 'https://www.example.com/templates',
  /** Explain how the diary is kept in step with other devices, and backed up into a folder. */
  syncHelp: 'https://www.example.com/sync',
  localBackupHelp: 'https://www.example.com/local-backup',
  /** Where people rate it. */
  reviewPage: 'https://www.example.com/review',
  reviewPageOnAndroid: 'market://details?id=com.example.calvorin',
  /** Where people get its newest release. */
  marketPage: 'https://www.example.com/get',
  marketPageOnAndroid: 'market://details?id=com.example.calvorin',
} as const
