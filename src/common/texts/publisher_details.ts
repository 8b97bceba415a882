/**
 * Details about the people who publish a build of the app. Enter your own before you publish one. Pages show no button for an
 * address that is empty.
 */
export const publisherDetails = {
  weChatAccount: 'Calvorin日记',
  xiaohongshuAccount: 'Calvorin日记',
  xiaohongshuPage: '',
  filingNumber: '京ICP备00000000号-1',
  /** Web page on which the authority lists the `filingNumber`. */
  filingPage: '',
  feedbackMail: '',
  /** Web page from which users can get the publishers' other app. */
  otherAppPage: '',
  /** Example of a web link, which shows users what a link looks like. */
  exampleLink: 'https://www.example.com',

  // Web pages about the app and its use. In place of some, the app can show texts of its own.
  introduction: '',
  usageGuide: '',
  questions: '',
  futurePlans: '',
  privacyPolicy: '',
  syncHelp: '',
  localBackupHelp: '',
  importHelp: '',
  /** How to create a theme from one colour. */
  magicThemeHelp: '',
  /** How to turn exported pages into a PDF. */
  exportHtmlHelp: '',
  customThemeHelp: '',
  fontHelp: '',
  widgetHelp: '',
  themeMarketHelp: '',
  templateHelp: '',
  /** What the app stores on the device, and what can be deleted. */
  storageHelp: '',

  /** Web page on which users rate the app. */
  reviewPage: '',
  reviewPageOnAndroid: '',
  /** Web page from which users get the newest release of the app. */
  marketPage: 'https://www.example.com/get',
  marketPageOnAndroid: 'market://details?id=com.example.calvorin',
}
