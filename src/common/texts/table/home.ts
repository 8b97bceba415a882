import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the home page, its side drawer, its menu and its background. */
export const homeTexts = {
  // Lists that the home page can show
  calendarCellStyleCalendar: { en: 'Calendar', zh: '日历' },
  fiveYearDiary: { en: 'Five-year diary', zh: '五年日记' },
  thatDay: { en: 'That day', zh: '那年今日' },
  timeCapsuleTitle: { en: 'Time Capsule', zh: '时间胶囊' },
  mineComments: { en: 'Comments diary', zh: '评论日记' },
  starDiary: { en: 'Star Diary', zh: '星标日记' },
  allDiary: { en: 'All diaries', zh: '全部日记' },
  noTagDiary: { en: 'Untagged Diary', zh: '无标签日记' },

  // Texts in these lists
  diaryCount: { en: 'Diary(s)', zh: '篇日记' },
  imageCount: { en: 'Media(s)', zh: '张图片' },
  tapYearTitleToAddDiary: { en: 'Tap the year title above to add a diary', zh: '点击上方年份标题，添加日记' },
  pullDownToQuery: { en: 'Pull down to check before diary', zh: '下拉查看之前的日记' },
  loosePullDownToQuery: { en: 'Loose to check before diary', zh: '松开查看之前的日记' },
  pullUpToQuery: { en: 'Pull up to check after diary', zh: '上拉查看之后的日记' },
  loosePullUpToQuery: { en: 'Loose to check after diary', zh: '松开查看之后的日记' },
  noDiaryBeforeToday: { en: 'No more diary', zh: '没有更早的日记了' },
  latestDiaryDayReached: { en: 'Today is already the latest day', zh: '今天已经是最新的一天了' },
  pullDownToRefresh: { en: 'Pull down to refresh', zh: '下拉刷新' },
  releaseToRefresh: { en: 'Release to refresh', zh: '松开刷新' },
  pullUpToLoadMore: { en: 'Pull up to load more', zh: '上拉加载更多' },
  releaseToLoadMore: { en: 'Release to load more', zh: '松开加载更多' },

  changePicture: { en: 'Change picture', zh: '更换图片' },

  // Side drawer
  sideDrawer: { en: 'Sidebar', zh: '侧边栏' },
  defaultSign: { en: 'Life is made up of little things', zh: '琐碎即是生活' },
  yearProgress: { en: '{0}: {1}% passed, {2} {2|day|days} left', zh: '{0}已过{1}% 余{2}天' },
  customTheme: { en: 'Custom theme', zh: '自定义主题' },
  template: { en: 'Templates', zh: '模板' },
  randomMemory: { en: 'Random memory', zh: '随机回忆' },
  statistical: { en: 'Statistical', zh: '统计' },
  photoAlbum: { en: 'Photo album', zh: '相册' },
  settings: { en: 'Settings', zh: '设置' },

  // Bar at the top and its menu
  audioNotDetected: { en: 'No audio playback detected', zh: '没有正在播放的音频' },
  homeMoreOrderAndFilter: { en: 'Order / Filter', zh: '排序/筛选' },
  shareCurrentPage: { en: 'Share current page', zh: '分享当前页面' },
  homeMoreCalendarActions: { en: 'Calendar', zh: '日历' },
  shareCalendar: { en: 'Share calendar', zh: '分享日历' },
  calendarPictureConfig: { en: 'Calendar pictures', zh: '日历图片设置' },
  calendarConfig: { en: 'Calendar settings', zh: '日历配置' },
  cardStyle: { en: 'Diary style', zh: '日记样式' },

  // Background image
  homePageBackground: { en: 'Background image', zh: '背景图片' },
  addBackgroundImage: { en: 'Add background image', zh: '添加背景图片' },
  blurBackground: { en: 'Frosted background', zh: '毛玻璃背景' },
  statusBarIconAndTextColor: { en: 'Dark status bar icon', zh: '状态栏图标用深色' },
  toolbarIconAndTextColor: { en: 'Dark toolbar icon and color', zh: '工具栏图标与文字用深色' },
  diaryBackgroundAlpha: { en: 'Diary background alpha', zh: '日记背景不透明度' },
  customThemeBackgroundOverridesHomeBackground: {
    en: 'The current custom theme already defines a home background. That theme background takes priority; this global background applies when the theme has no background.',
    zh: '当前自定义主题已经设置了首页背景，会优先显示。主题没有背景时，才会使用这里的背景。',
  },
  tapBlankAreaToggleDebug: {
    en: 'Tap the blank area to show or hide the debug panel',
    zh: '点击空白区域，可以显示或隐藏设置面板',
  },
} as const satisfies TextTable
