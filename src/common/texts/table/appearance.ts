import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the appearance settings, in the order of their tabs. */
export const appearanceTexts = {
  // Basics
  basic: { en: 'Basic', zh: '基础' },
  appIcon: { en: 'App icon', zh: 'App图标' },
  androidAppIconTip: {
    en: 'Note：Android device will auto close CalvorinDiary, you need restart by yourself',
    zh: '注意：Android手机切换以后会自动关闭应用程序，是正常现象',
  },
  customThemeHasFont: {
    en: 'The current custom theme already defines a font',
    zh: '当前自定义主题已经自定义了字体',
  },
  showMonthlyMoodBall: { en: 'Show monthly mood bubbles', zh: '显示当月心情气泡' },
  showMonthlyMoodBallDesc: { en: '(Experimental)', zh: '(实验性)' },
  moodBallDisplayMode: { en: 'Mood bubble display mode', zh: '心情球显示模式' },
  oneDiaryOneMood: { en: 'One diary for one mood', zh: '一个日记对应一个心情' },
  oneMoodMultipleDiaries: {
    en: 'One mood for multiple diaries (bubble size varies by count)',
    zh: '一种心情对应多个日记（球大小随数量变化）',
  },
  vibrate: { en: 'Vibration', zh: '震动' },

  // Cards that show entries
  diaryCard: { en: 'Diary card', zh: '日记卡片' },
  showTime: { en: 'Show time', zh: '显示时间' },
  twentyFourMp: { en: '24-Hour time', zh: '24小时' },
  showWordCount: { en: 'Show word count', zh: '显示字数' },
  showMoreButton: { en: 'Show more button', zh: '显示更多按钮' },
  showFestivalEmoji: { en: 'Show festival Emoji', zh: '显示节日Emoji' },
  showFestivalEmojiDesc: {
    en: 'On special festivals, Emoji will replace the calvorin icon (miss it if disabled)',
    zh: '在特殊节日，会使用Emoji替代小叶子（关闭错过即无）',
  },
  detailPage: { en: 'Detail page', zh: '详情页' },
  detailPageDesc: { en: 'Click diary card to detail page.', zh: '点击卡片跳转详情页而非编辑页' },
  simpleDiaryContent: { en: 'Simple diary content', zh: '日记内容简化' },
  simpleDiaryContentDesc: { en: 'Default turn on detail page.', zh: '会默认跳转详情页' },
  usualIcon: { en: '{0} (default)', zh: '{0}(默认)' },
  keepSimpleDiaryContent: { en: 'Keep formats in short diaries', zh: '保留简化日记样式' },
  timeLineDesc: { en: 'Timeline desc', zh: '时间轴倒叙' },
  pastToPresent: { en: 'Past to present', zh: '过去到现在' },
  presentToPast: { en: 'Present to past', zh: '现在到过去' },

  // Comments on cards
  commentInfo: { en: 'Comment button', zh: '评论按钮' },
  commentInfoAlwaysShow: { en: 'Always show', zh: '一直显示' },
  commentOnlyExist: { en: 'Show only when exist', zh: '有评论才显示' },
  commentNeverShow: { en: 'Never show', zh: '不显示' },
  commentStyle: { en: 'Comment style', zh: '评论样式' },
  coverBuilding: { en: 'Threaded', zh: '盖楼' },
  followDiaryCard: { en: 'Follow diary card', zh: '跟随日记卡片' },
  style: { en: 'Style', zh: '样式' },
  timeline: { en: 'Timeline', zh: '时间轴' },
  orderByTimeline: { en: 'Timeline', zh: '时间顺序' },
  orderByReverseTimeline: { en: 'Reverse Timeline', zh: '时间倒序' },

  // Home page
  homePage: { en: 'Home page', zh: '首页' },
  defaultTodayMode: { en: 'Default "Today" mode', zh: '默认“今天”' },
  normalCalendar: { en: 'Regular calendar', zh: '普通日历' },
  fiveYearStartYear: { en: 'Five-year diary start year', zh: '五年日记起始年' },
  fiveYearEndYear: { en: 'Five-year diary end year', zh: '五年日记结束年' },
  buluMode: { en: 'Backfill mode', zh: '补录模式' },
  buluModeDesc: {
    en: 'When enabled, the selected calendar date becomes the default date for a new diary entry. Otherwise the current date is used.',
    zh: '开启后日历模式下的日期将是添加日记时的默认日期，关闭则使用当时日期',
  },
  showThatDay: { en: 'Show That day', zh: '显示那年今日' },
  showThatDayInFiveYearHidden: { en: 'Hidden in five-year diary mode', zh: '五年日记模式下不会显示' },
  includeCurrentYearInThatDay: { en: 'Include the current year in This Day', zh: '那年今日日记包含今年' },
  showNowButton: { en: 'Calendar show "Now" button', zh: '日历显示"今"按钮' },
  nowButtonDesc: { en: 'Quick back to today from past date', zh: '一键从往日回到今天' },
  showTodayButtonElsewhere: { en: 'Show the "Today" button elsewhere', zh: '其他显示"今"按钮' },
  showTodayButtonElsewhereDesc: { en: 'Jump back to calendar options with one tap', zh: '一键回到日历选项' },
  showSyncButtonAlways: { en: 'Persistent sync button', zh: '常驻同步按钮' },
  showSyncButtonAlwaysDesc: {
    en: 'After auto sync is enabled, this button stays visible by default',
    zh: '开启自动同步以后，将默认常驻',
  },
  homePageNavButtons: { en: 'Custom navigation buttons', zh: '定制导航按钮' },
  homePageNavButtonsHint: {
    en: 'Tip：Unselected item will show in home left draw.',
    zh: '注：未选中的按钮将会展示在侧边栏中',
  },

  // Editor
  editPage: { en: 'Edit page', zh: '编辑页面' },
  autoReadClipboard: { en: 'Auto read clipboard', zh: '自动读取剪切板' },
  autoLocationOnNewDiary: { en: 'Auto-fill location for new diaries', zh: '新建日记时自动定位' },
  autoLocationOnNewDiaryDesc: {
    en: 'When enabled, new diaries fill in your current location in the background. Only works after location permission is granted.',
    zh: '开启后进入新建日记会在后台填入当前位置，仅在已授权时生效。',
  },
  articleIndent: { en: 'Indent first paragraph automatically', zh: '文首自动缩进' },
  editWidthSameWithCard: { en: 'Match editor width to card width', zh: '编辑宽度与卡片一致' },
  richEditor: { en: 'Rich Text Editor', zh: '富文本编辑器' },
  functionButtonSizeOrder: { en: 'Function button size and order', zh: '功能按钮大小与排序' },
  buttonOrder: { en: 'Button order', zh: '按钮排列顺序' },
  buttonArrangementMode: { en: 'Button Arrangement Mode', zh: '按钮排列方式' },
  horizontalList: { en: 'Horizontal List', zh: '横向列表' },
  grid: { en: 'Grid', zh: '宫格' },
  emoji: { en: 'Emoji', zh: '表情' },
  resetEmoji: { en: 'Reset Emoji', zh: '重置Emoji' },
  resetEmojiConfirm: {
    en: 'This will restore the Emoji set to the built-in default state. This cannot be undone. Continue with caution.',
    zh: '该操作会将Emoji表情恢复成默认初始内置状态，且无法撤销，请谨慎操作。',
  },
  normalWeather: { en: 'Normal weather', zh: '普通天气' },
  emojiWeather: { en: 'Emoji weather', zh: 'Emoji 天气' },
  emojiWeatherEnableHint: {
    en: 'Turn this on and select the Emoji below to enable it',
    zh: '打开开关并选中以下Emoji以启用',
  },
  emojiWeatherSelectorDesc: {
    en: 'The display of Emoji weather may have different effects on different systems, it is recommended that you choose your favorite and display the full Emoji weather on your device to use',
    zh: 'Emoji 天气的显示在不同系统可能会有不同的效果，建议您选择您喜欢, 且在您的设备上展示完整的 Emoji 来使用天气吧',
  },
  atLeastTurnOnOneWeatherType: { en: 'At least turn on one weather type', zh: '至少需要打开一种天气类型' },

  // Images
  imageTab: { en: 'Images', zh: '图片' },
  accelerateImageLoading: { en: 'Speed up image loading', zh: '加速图片加载' },
  accelerateImageLoadingDesc: {
    en: 'Strongly recommended if you store many images',
    zh: '如果你存储很多图片，强烈建议开启',
  },
  compressImage: { en: 'Compress images', zh: '压缩图片' },
  compressImageDesc: {
    en: 'Compress images before inserting them into a diary to save storage space',
    zh: '日记添加图片时先压缩图片，可以大幅减少占用存储空间',
  },
  imageLayout: { en: 'Image layout', zh: '图片布局' },
  imageLayoutDesc: { en: 'Layout style for images in a diary', zh: '在日记中的图片布局风格' },
  personalized: { en: 'Personalized', zh: '个性化' },
  personalizedImageLayoutDesc: {
    en: 'Visible when there are 1, 2, or 4 images',
    zh: '1、2、4张图片时会体现',
  },
  pureGrid: { en: 'Pure grid', zh: '纯宫格' },
  wechatStyle: { en: 'WeChat style', zh: '微信风格' },
  convertHeic: { en: 'Convert HEIC/HEIF to JPG', zh: 'HEIC/HEIF 转为 JPG' },
  convertHeicDesc: {
    en: 'HEIC and HEIF images are converted to JPG before they are saved',
    zh: '添加 HEIC/HEIF 图片时先转为 JPG 再保存',
  },
  autoReadImageLocation: { en: 'Auto-read image location', zh: '自动读取图片位置信息' },
  autoReadImageLocationDesc: {
    en: 'When enabled, the app tries to read the shooting location from photos. Android requires media location permission.',
    zh: '开启后会尝试从照片中读取拍摄地点，Android 需要允许读取媒体位置信息。',
  },
  autoAlertImageTime: {
    en: 'Prompt to choose image extra info automatically',
    zh: '自动弹出选择图片额外信息',
  },
  imagePicker: { en: 'Image picker', zh: '图片选择器' },
  systemDefault: { en: 'System default', zh: '系统自带' },
  autoDetectNewestImages: { en: 'Auto-detect the latest images', zh: '自动检测最新图片' },
  autoDetectNewestImagesDesc: {
    en: 'Up to 10 images. Triggered by tapping the image icon on the edit page. Requires photo read permission.',
    zh: '最多10张。编辑页面点击图片图标触发，需获取读取图片权限。',
  },
  useLivePhotoFeature: { en: 'Use Live Photo support', zh: '使用实况图功能' },
  useLivePhotoFeatureDesc: {
    en: 'When enabled, supported devices can use Live Photo.\nCheck Settings - About - Diagnostics to see whether it is supported.',
    zh: '开启后，在支持的设备上可以使用实况图功能。\n可在 设置-关于-诊断信息 中查看是否支持',
  },
  supportLinkImage: { en: 'Support link image', zh: '添加图片支持链接' },
} as const satisfies TextTable
