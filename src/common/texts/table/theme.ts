import type { TextTable } from '#common/texts/text_table.ts'

/** Texts about colour themes, the market for themes, and fonts. */
export const themeTexts = {
  // Colour modes
  followSystem: { en: 'Follow system', zh: '跟随系统' },
  lightMode: { en: 'Light mode', zh: '亮色模式' },
  darkMode: { en: 'Dark mode', zh: '暗黑模式' },
  custom: { en: 'Custom', zh: '自定义' },
  themeColor: { en: 'Theme color', zh: '主题色' },

  // List of custom themes
  theme: { en: 'Theme', zh: '主题' },
  currentThemeName: { en: 'Current: {0}', zh: '当前：{0}' },
  randomTheme: { en: 'Random theme', zh: '随机主题' },
  addTheme: { en: 'Add theme', zh: '添加主题' },
  shareCopy: { en: 'Share (copy)', zh: '分享(复制)' },
  submitTheme: { en: 'Submit', zh: '投稿' },
  deleteThemeConfirm: {
    en: 'This action cannot be undone. Delete this theme?',
    zh: '删除操作不可撤销，确定删除该主题吗？',
  },

  // Editing the colours of a theme
  editThemePreviewTip: {
    en: 'Swipe from right to left for a quick preview.\nXXX usually means a background color.\nOnXXX usually means the text or icon color shown on top of XXX.',
    zh: '从右往左滑动可以快速预览大致效果\nXXX: 一般表示背景颜色\nOnXXX: 一般表示XXX上的文字、图标颜色',
  },
  primaryColorSection: {
    en: 'Primary color: calvorin and some emphasized buttons',
    zh: '主色：小叶子与部分强调按钮',
  },
  backgroundAndSettingsSection: { en: 'Background colors and setting items', zh: '背景色与设置项' },
  diaryCardSection: {
    en: 'Diary card: background, tag, location, weather',
    zh: '日记卡片：背景、标签、位置、天气',
  },
  themePrimary: { en: 'Primary', zh: '主色' },
  themeOnPrimary: { en: 'On Primary', zh: '主色上的内容' },
  themeBackground: { en: 'Background', zh: '背景' },
  themeOnBackground: { en: 'On Background', zh: '背景上的内容' },
  themeSurface: { en: 'Surface', zh: '表面' },
  themeOnSurface: { en: 'On Surface', zh: '表面上的内容' },
  themeCard: { en: 'Card', zh: '卡片' },
  themeOnCard: { en: 'On Card', zh: '卡片上的内容' },
  themeTag: { en: 'Tag', zh: '标签' },
  themeOnTag: { en: 'On Tag', zh: '标签上的内容' },
  themeLocation: { en: 'Location', zh: '位置' },
  themeOnLocation: { en: 'On Location', zh: '位置上的内容' },
  themeWeather: { en: 'Weather', zh: '天气' },
  themeOnWeather: { en: 'On Weather', zh: '天气上的内容' },
  importSuccess: { en: 'Import successful', zh: '导入成功' },
  noDataRead: { en: 'No data was found', zh: '没有读取到数据' },

  // Generating a theme from one colour
  primaryColor: { en: 'Primary color', zh: '主色' },
  primaryColorLevelHint: {
    en: 'Each level adds one more layer of elements using the primary color',
    zh: '每提升一级，就会让主色调的元素变多一层',
  },
  levelOne: { en: 'Level 1', zh: '一级' },
  levelOneDesc: { en: 'Text uses the primary color', zh: '文字为主色调' },
  levelTwo: { en: 'Level 2', zh: '二级' },
  levelTwoDesc: { en: 'Text and backgrounds use the primary color', zh: '文字背景皆为主色调' },
  generate: { en: 'Generate', zh: '生成' },

  // Market, where users get themes from other users
  themeMarket: { en: 'Theme market', zh: '主题库' },
  recommendTab: { en: 'Recommended', zh: '推荐' },
  recentTab: { en: 'Recent', zh: '最近' },
  allTab: { en: 'All', zh: '全部' },
  reviewTab: { en: 'Review', zh: '审核' },
  themeSearchHint: { en: 'Enter a theme name', zh: '输入主题名称' },
  themeLabel: { en: 'Theme: {0}', zh: '主题：{0}' },
  byAuthor: { en: 'by: {0}', zh: '作者：{0}' },
  useAction: { en: 'Use', zh: '使用' },
  reviewApproveConfirm: { en: 'Approve this theme?', zh: '确定通过审核吗？' },
  reviewRejectConfirm: { en: 'Reject this theme?', zh: '确定拒绝该主题吗？' },

  // Submitting a theme to the market
  postTheme: { en: 'Theme submission', zh: '主题投稿' },
  inputName: { en: 'Enter a name', zh: '请输入名称' },
  inputThemeName: { en: 'Enter a theme name', zh: '请输入主题名' },
  inputThemeContent: { en: 'Enter theme content', zh: '请输入主题内容' },
  themeNameTooLong: { en: 'Theme name cannot exceed 50 characters', zh: '主题名称长度不能超过50个字符' },
  themeFormatError: { en: 'Invalid theme format', zh: '主题格式错误' },
  postSuccessPending: {
    en: 'Submission successful. Thanks for contributing.\nPlease wait for review.',
    zh: '投稿成功, 感谢您的付出～\n请等待审核',
  },
  postFailedWithError: { en: 'Submission failed: {0}', zh: '投稿失败: {0}' },

  // Fonts, and names of preset colours
  fontsNotUsable: { en: 'Not a font that can be used: {0}', zh: '无法使用的字体文件：{0}' },
  fontAdded: { en: 'Font added', zh: '字体已添加' },
  viewNow: { en: 'View now', zh: '立即查看' },
  font: { en: 'Font', zh: '字体' },
  fontStyle: { en: 'Font style', zh: '字体样式' },
  fontSize: { en: 'Font size', zh: '字体大小' },
  lineHeight: { en: 'Line height', zh: '行高' },
  paragraphHeight: { en: 'Paragraph spacing', zh: '段高' },
  fontSettingTips: {
    en: 'Tips:\n· Font style apply global.\n· Font size and line height apply diary content only.',
    zh: 'Tips:\n· 字体样式作用于全局\n· 字体大小和行高作用于日记文字',
  },
  seedOrange: { en: 'Orange', zh: '橙' },
  seedPomegranate: { en: 'Pomegranate blossom', zh: '榴花红' },
  seedPink: { en: 'Romantic pink', zh: '浪漫粉' },
  seedCitron: { en: 'Citron', zh: '佛手黄' },
  seedBamboo: { en: 'Bamboo green', zh: '竹绿' },
  seedFeather: { en: 'Feather green', zh: '毛绿' },
  seedClear: { en: 'Clear blue', zh: '睛蓝' },
  seedBluePurple: { en: 'Blue violet', zh: '蓝紫' },
  seedPrimrose: { en: 'Primrose', zh: '樱草紫' },
  seedHibiscus: { en: 'Hibiscus', zh: '槿紫' },
  seedBellflower: { en: 'Bellflower', zh: '桔梗紫' },
  /** Name of the app's own font. */
  builtInFont: { en: 'LXGW WenKai', zh: '霞鹜文楷' },
  selectFont: { en: 'Select font', zh: '选择字体' },
  fontMultiSelectTip: {
    en: 'Tip: Long press to multi-select font files',
    zh: 'Tip: 支持长按触发多选字体文件',
  },
  fontLimitReached: { en: 'The font limit has been reached', zh: '字体数量已达上限' },
  deleteFontConfirm: {
    en: 'This only removes the cached font file inside the app and does not delete the font file from your device. Delete it?',
    zh: '删除操作不会删除您设备内的字体文件，仅会删除App内的字体缓存文件，确认删除吗？',
  },
} as const satisfies TextTable
