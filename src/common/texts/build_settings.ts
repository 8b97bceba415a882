/**
 * What a build says of those who publish it. Put your own in before you publish one. While an address is empty, no page
 * has a button that would lead there.
 */
export const buildSettings = {
  weChatAccount: 'Calvorin日记',
  xiaohongshuAccount: 'Calvorin日记',
  xiaohongshuPage: '',
  filingNumber: '京ICP备00000000号-1',
  /** Where the authority lists that number. */
  filingPage: '',
  feedbackMail: '',
  /** Where people get the makers' other program. */
  otherAppPage: '',
  /** Shows a person what a link looks like. */
  exampleLink: 'https://www.example.com',
  /** What the diary is, how it is used, and what people ask. Without them the diary shows texts of its own. */
  introduction: '',
  usageGuide: '',
  questions: '',
  /** How the diary is kept in step with other devices, how it is backed up into a folder, and what comes in from elsewhere. */
  syncHelp: '',
  localBackupHelp: '',
  importHelp: '',
  /** What is planned, and what happens with people's data. */
  futurePlans: '',
  privacyPolicy: '',
  /** Explains how a theme grows from one colour. */
  magicThemeHelp: '',
  /** Tells how exported pages become a PDF. */
  exportHtmlHelp: '',
  /** Explains the themes that people make. */
  customThemeHelp: '',
  /** Explains how fonts come into the diary. */
  fontHelp: '',
  /** Explains the widgets of the home screen. */
  widgetHelp: '',
  /** Explains the theme market. */
  themeMarketHelp: '',
  /** Explains templates. */
  templateHelp: '',
  /** Explains what takes room on the device, and what can go. */
  storageHelp: '',
  /** Where people rate it. */
  reviewPage: '',
  reviewPageOnAndroid: '',
  /** Where people get its newest release. */
  marketPage: 'https://www.example.com/get',
  marketPageOnAndroid: 'market://details?id=com.example.calvorin',
}
