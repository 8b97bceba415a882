import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the images that users can share: of entries, of a month, and of a year. */
export const shareAsImageTexts = {
  shareTooMany: { en: 'One picture holds at most {0} diaries', zh: '一张图片最多放{0}篇日记' },
  // Entries
  viaLabel: { en: 'via', zh: '来自' },
  shareConfig: { en: 'Config', zh: '分享设置' },
  showAvatar: { en: 'Show avatar', zh: '显示头像' },
  showNickname: { en: 'Show nickname', zh: '显示昵称' },
  showSign: { en: 'Show sign', zh: '显示签名' },
  shareExpandImage: { en: 'Show full image', zh: '显示完整图片' },
  showComment: { en: 'Show comment', zh: '显示评论' },
  showTags: { en: 'Show tags', zh: '显示标签' },
  showAppInfo: { en: 'Show App info', zh: '显示App信息' },
  gradientSettings: { en: 'Gradient settings', zh: '渐变设置' },
  useGradient: { en: 'Use gradient', zh: '使用渐变' },
  gradientMainColor: { en: 'Gradient main color', zh: '渐变主色' },
  shareCardOpacityHint: {
    en: 'Card opacity. Effective when gradient is enabled. Default: 0.25',
    zh: '卡片透明度，使用渐变时生效，默认 0.25',
  },

  // Year
  viewYearCalendar: { en: 'View {0} annual calendar', zh: '查看 {0} 年度日历' },
  displaySettings: { en: 'Display settings', zh: '显示设置' },
  backgroundWatermark: { en: 'Background watermark', zh: '背景水印' },
  watermarkStyle: { en: 'Watermark style', zh: '水印样式' },
  selectWatermarkStyle: { en: 'Choose watermark style', zh: '选择水印样式' },
  watermarkNone: { en: 'None', zh: '无' },
  watermarkCalvorinEmoji: { en: 'Calvorin emoji', zh: '绿叶Emoji' },
  watermarkMapleEmoji: { en: 'Maple emoji', zh: '枫叶Emoji' },
  watermarkMixedEmoji: { en: 'Mixed emoji', zh: '混合Emoji' },
  weekdayMon: { en: 'M', zh: '一' },
  weekdayTue: { en: 'T', zh: '二' },
  weekdayWed: { en: 'W', zh: '三' },
  weekdayThu: { en: 'T', zh: '四' },
  weekdayFri: { en: 'F', zh: '五' },
  weekdaySat: { en: 'S', zh: '六' },
  weekdaySun: { en: 'S', zh: '日' },

  // Mood balls
  yearBall: { en: 'Mood balls', zh: '心情球' },
  noMoodBallYet: { en: 'No mood balls yet', zh: '还没有心情球' },
  yearBallDisabled: { en: 'Yearly mood balls are turned off', zh: '已关闭年度心情小球' },
  showMoodBottle: { en: 'Show mood bottle', zh: '显示心情瓶' },
  moodBottleStyle: { en: 'Mood bottle style', zh: '心情瓶样式' },
  shareCalendarMoodBottleNone: { en: 'None', zh: '无' },
  shareCalendarMoodBottleBottle: { en: 'Large bottle', zh: '大瓶子' },
  shareCalendarMoodBottleBottleSmall: { en: 'Small bottle', zh: '小瓶子' },
} as const satisfies TextTable
