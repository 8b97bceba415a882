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
  /**
   * Web page that says what the app is. The next two fields are the pages with a user guide and with frequent questions. If a
   * field is empty, the app shows a text of its own.
   */
  introduction: '',
  usageGuide: '',
  questions: '',
  /** Web page with help for syncing. The next two fields are the pages about backups to a folder and about imports. */
  syncHelp: '',
  localBackupHelp: '',
  importHelp: '',
  /** Web page about plans for the app. The next field is the page that says how the app handles users' data. */
  futurePlans: '',
  privacyPolicy: '',
  /** Web page with help for creating a theme from one colour. */
  magicThemeHelp: '',
  /** Web page with help for turning exported pages into a PDF. */
  exportHtmlHelp: '',
  /** Web page with help for custom themes. */
  customThemeHelp: '',
  /** Web page with help for importing fonts. */
  fontHelp: '',
  /** Web page with help for the home screen widgets. */
  widgetHelp: '',
  /** Web page with help for the theme market. */
  themeMarketHelp: '',
  /** Web page with help for templates. */
  templateHelp: '',
  /** Web page with help about the storage that the app uses on the device, and what can be deleted. */
  storageHelp: '',
  /** Web page on which users rate the app. */
  reviewPage: '',
  reviewPageOnAndroid: '',
  /** Web page from which users get the newest release of the app. */
  marketPage: 'https://www.example.com/get',
  marketPageOnAndroid: 'market://details?id=com.example.calvorin',
}
