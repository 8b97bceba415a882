import type { TextTable } from '#common/texts/text_table.ts'

/** Statistics and random memories. */
export const statisticsTexts = {
  monthly: { en: 'Monthly', zh: '按月' },
  yearly: { en: 'Yearly', zh: '按年' },
  total: { en: 'Total', zh: '总计' },
  saveCurrentPage: { en: 'Save current page to Photos', zh: '保存当前页面到相册' },

  // Under the figures; diaryCount and imageCount stand between them
  dayUnit: { en: 'Days', zh: '天' },
  wordCounts: { en: 'Word(s)', zh: '字' },
  comments: { en: 'Comment(s)', zh: '条评论' },
  moodCount: { en: 'Mood(s)', zh: '个心情' },
  locationCount: { en: 'Location(s)', zh: '个位置' },

  // The cards
  wordCountChart: { en: 'Word count', zh: '字数' },
  wordCountApproxContent: {
    en: 'Approximately\n\n{0}\nFor entertainment purposes only',
    zh: '约为\n\n{0}\n数据纯属娱乐仅供参考',
  },
  writeMoreToSeeLater: {
    en: 'Write a little more and check back later',
    zh: '多写一点，过段时间再来看看吧',
  },
  mostRecordedMood: { en: 'Most often recorded mood(s)', zh: '最常记录的心情' },
  mostRecordedLocation: { en: 'Most often recorded location(s)', zh: '最常记录的位置' },
  mostRecordedTag: { en: 'Most often recorded tag(s)', zh: '最常记录的标签' },
  totalRecords: { en: '{0} {0|record|records}', zh: '共 {0} 条记录' },
  yearMoodSummary: { en: '{0} Mood Summary', zh: '{0} 心情摘要' },
  yearReportTitle: { en: '{0} Annual Report', zh: '{0} 年报' },

  // Random memory
  reviewRandomPlaceholder: {
    en: 'Memory is beautiful\nMore valuable is now',
    zh: '回忆固然美妙\n当下却更重要',
  },
  otherMemories: { en: 'Other memories', zh: '换一批回忆' },
  nextMemory: { en: 'Next memory', zh: '下一篇回忆' },
  reviewTime: { en: 'Time', zh: '时间' },
  unlimited: { en: 'Unlimited', zh: '不限' },
  imageReview: { en: 'Image-only review', zh: '只看有图片的日记' },
  showBlurDiary: { en: 'Show blurred diaries', zh: '显示已模糊的日记' },
} as const satisfies TextTable
