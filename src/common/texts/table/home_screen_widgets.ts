import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the home screen widgets and their settings, and of the mood balls. */
export const homeScreenWidgetTexts = {
  widget: { en: 'Widget', zh: '小组件' },
  widgetConfig: { en: 'Widget settings', zh: '小组件设置' },

  // Tabs of the settings, one for each kind of widget
  widgetDiary: { en: 'Diary', zh: '日记' },
  barSummaryStatistics: { en: 'Bar stats', zh: '柱形统计' },
  calendarHeatmap: { en: 'Calendar heatmap', zh: '日历热力图' },
  calendarMood: { en: 'Mood calendar', zh: '心情日历' },
  signAdd: { en: 'Signature add', zh: '签名' },

  // Basic settings
  basicConfig: { en: 'Basic settings', zh: '基础设置' },
  clickWidgetAction: { en: 'Tap action', zh: '点击操作' },
  selectClickAction: { en: 'Select tap action', zh: '选择点击操作' },
  widgetClickActionToDetail: { en: 'Open detail page', zh: '打开详情页' },
  widgetClickActionOpenApp: { en: 'Open app', zh: '打开App' },
  widgetClickActionToAddDiary: { en: 'Open add diary', zh: '添加日记' },
  showDate: { en: 'Show date', zh: '显示日期' },
  showDateOnImageDesc: { en: 'Overlay date information on the image', zh: '在图片上叠加日期信息' },
  showTagContentOnly: { en: 'Show only content with these tags', zh: '只显示含以下标签的内容' },
  hideTagContentBelow: { en: 'Hide content with these tags', zh: '隐藏含以下标签的内容' },
  emptyMeansNoTagFilter: { en: 'Empty means no tag filtering', zh: '不选标签时，显示全部内容' },
  none: { en: 'None', zh: '无' },
  openWidget: { en: 'Open the widget', zh: '打开小组件' },
  openWidgetDesc: {
    en: 'In a window of its own, which you can keep open. It shows what was saved.',
    zh: '在单独的窗口中显示，可以一直开着。显示的是已保存的设置。',
  },

  // Colours
  colorConfig: { en: 'Color settings', zh: '颜色设置' },
  useDefaultStyle: { en: 'Use default style', zh: '使用默认样式' },
  useDefaultStyleDesc: {
    en: 'When enabled, the system default color settings will be used',
    zh: '开启后，使用系统默认的颜色设置',
  },
  backgroundColor: { en: 'Background color', zh: '背景颜色' },
  widgetBackgroundColorDesc: { en: 'Overall widget background color', zh: '小组件整体的背景颜色' },
  fontColor: { en: 'Text color', zh: '字体颜色' },
  textDisplayColorDesc: { en: 'Displayed text color', zh: '文字显示的颜色' },
  barChartColor: { en: 'Bar color', zh: '柱形颜色' },
  barChartColorDesc: { en: 'Color of the data bars', zh: '数据柱形的颜色' },
  barChartBackgroundColor: { en: 'Bar background color', zh: '柱形背景颜色' },
  barChartBackgroundColorDesc: { en: 'Color of the background bars', zh: '背景柱形的颜色' },
  levelColorPreview: { en: 'Level color preview', zh: '等级颜色预览' },
  levelZeroColor: { en: 'Level 0 color', zh: '等级0颜色' },
  levelZeroColorDesc: { en: 'Background color when there is no record', zh: '没有记录时的背景颜色' },
  levelZeroFontColor: { en: 'Level 0 text color', zh: '等级0字体颜色' },
  levelZeroFontColorDesc: { en: 'Text color when there is no record', zh: '没有记录时的字体颜色' },
  levelOneColor: { en: 'Level 1 color', zh: '等级1颜色' },
  levelOneColorDesc: { en: 'Color for low activity', zh: '记录很少时的颜色' },
  levelOneFontColor: { en: 'Level 1 text color', zh: '等级1字体颜色' },
  levelOneFontColorDesc: { en: 'Text color for low activity', zh: '记录很少时的字体颜色' },
  levelTwoColor: { en: 'Level 2 color', zh: '等级2颜色' },
  levelTwoColorDesc: { en: 'Color for moderately low activity', zh: '记录较少时的颜色' },
  levelTwoFontColor: { en: 'Level 2 text color', zh: '等级2字体颜色' },
  levelTwoFontColorDesc: { en: 'Text color for moderately low activity', zh: '记录较少时的字体颜色' },
  levelThreeColor: { en: 'Level 3 color', zh: '等级3颜色' },
  levelThreeColorDesc: { en: 'Color for medium activity', zh: '记录适中时的颜色' },
  levelThreeFontColor: { en: 'Level 3 text color', zh: '等级3字体颜色' },
  levelThreeFontColorDesc: { en: 'Text color for medium activity', zh: '记录适中时的字体颜色' },
  levelFourColor: { en: 'Level 4 color', zh: '等级4颜色' },
  levelFourColorDesc: { en: 'Color for high activity', zh: '记录较多时的颜色' },
  levelFourFontColor: { en: 'Level 4 text color', zh: '等级4字体颜色' },
  levelFourFontColorDesc: { en: 'Text color for high activity', zh: '记录较多时的字体颜色' },

  // Examples in previews
  widgetPreviewDays: { en: 'Days', zh: '天数' },
  widgetPreviewDaysValue: { en: '15 days', zh: '15 天' },
  widgetPreviewDiaries: { en: 'Diaries', zh: '日记' },
  widgetPreviewDiariesValue: { en: '10 entries', zh: '10 篇' },
  widgetPreviewWords: { en: 'Words', zh: '字数' },
  widgetPreviewWordsValue: { en: '3.2 K', zh: '3.2 K' },
  widgetPreviewMonth: { en: 'Dec', zh: '12月' },
  widgetPreviewSignFallback: {
    en: 'Without small steps, no one walks a thousand miles',
    zh: '不积跬步，无以至千里',
  },

  // Mood balls in the side drawer
  ballOverflowHint: { en: "It's getting too crowded", zh: '太挤啦，快要装不下了' },
} as const satisfies TextTable
