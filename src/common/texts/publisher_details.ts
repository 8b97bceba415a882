/**
 * Details about those who publish a build. Enter your own before you publish one. No page shows a button for an address that is
 * empty.
 */
export const publisherDetails = {
  weChatAccount: 'Calvorin日记',
  xiaohongshuAccount: 'Calvorin日记',
  xiaohongshuPage: '',
  filingNumber: '京ICP备00000000号-1',
  /** Page on which the authority lists `filingNumber`. */
  filingPage: '',
  feedbackMail: '',
  /** Page from which users can get the publishers' other app. */
  otherAppPage: '',
  /** An example that shows users what a link looks like. */
  exampleLink: 'https://www.example.com',
  /** What the app is, how it is used, and frequent questions. If these are empty, the app shows texts of its own. */
  introduction: '',
  usageGuide: '',
  questions: '',
  /** Help for syncing, for backups to a folder, and for imports. */
  syncHelp: '',
  localBackupHelp: '',
  importHelp: '',
  /** Plans for the app, and how it handles users' data. */
  futurePlans: '',
  privacyPolicy: '',
  /** Help for creating a theme from one colour. */
  magicThemeHelp: '',
  /** Help for turning exported pages into a PDF. */
  exportHtmlHelp: '',
  /** Help for custom themes. */
  customThemeHelp: '',
  /** Help for importing fonts. */
  fontHelp: '',
  /** Help for the home screen widgets. */
  widgetHelp: '',
  /** Help for the theme market. */
  themeMarketHelp: '',
  /** Help for templates. */
  templateHelp: '',
  /** Help for the page that shows what takes space on the device, and what can be deleted. */
  storageHelp: '',
  /** Page on which users rate the app. */
  reviewPage: '',
  reviewPageOnAndroid: '',
  /** Page from which users get the newest release. */
  marketPage: 'https://www.example.com/get',
  marketPageOnAndroid: 'market://details?id=com.example.calvorin',
}
