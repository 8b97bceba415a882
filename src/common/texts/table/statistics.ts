import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the statistics and of the page that shows random entries. */
export const statisticsTexts = {
  // Books with which the user's number of words is compared
  timesBook: { en: '{0} times {1}', zh: '{0}本{1}' },
  bookPrince: {
    en: '“The Little Prince” (Saint-Exupéry; 37,000 characters)',
    zh: '《小王子》(圣埃克苏佩里；3.7万字)',
  },
  bookPeking: {
    en: '“My Memories of Old Beijing” (Lin Haiyin; 83,000 characters)',
    zh: '《城南旧事》(作者：林海音；8.3万字)',
  },
  bookLive: { en: '“To Live” (Yu Hua; 131,000 characters)', zh: '《活着》(作者：余华；13.1万字)' },
  bookBody: {
    en: '“The Three-Body Problem” (Liu Cixin; 220,000 characters)',
    zh: '《三体》(作者：刘慈欣；22万字)',
  },
  bookFortress: {
    en: '“Fortress Besieged” (Qian Zhongshu; 240,000 characters)',
    zh: '《围城》(作者：钱锺书；24万字)',
  },
  bookDeer: {
    en: '“White Deer Plain” (Chen Zhongshi; 460,000 characters)',
    zh: '《白鹿原》(作者：陈忠实；46万字)',
  },
  bookWorld: {
    en: '“Ordinary World” (Lu Yao; 990,000 characters)',
    zh: '《平凡的世界》(作者：路遥；99万字)',
  },
  bookDon: {
    en: '“And Quiet Flows the Don” (Sholokhov; 1,610,000 characters)',
    zh: '《静静的顿河》(作者：肖洛霍夫；161万字)',
  },

  monthly: { en: 'Monthly', zh: '按月' },
  yearly: { en: 'Yearly', zh: '按年' },
  total: { en: 'Total', zh: '总计' },
  saveCurrentPage: { en: 'Save current page to Photos', zh: '保存当前页面到相册' },

  // Totals. `diaryCount` and `imageCount` are shown between these labels.
  dayUnit: { en: 'Days', zh: '天' },
  wordCounts: { en: 'Word(s)', zh: '字' },
  comments: { en: 'Comment(s)', zh: '条评论' },
  moodCount: { en: 'Mood(s)', zh: '个心情' },
  locationCount: { en: 'Location(s)', zh: '个位置' },

  // Cards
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
  yearReportTitle: { en: '{0} Annual Report', zh: '{0} 年报' },

  // Random entries from the past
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
