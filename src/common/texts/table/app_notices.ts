import type { TextTable } from '#common/texts/text_table.ts'

/** Questions and notices that the app shows by itself. */
export const appNoticeTexts = {
  // Questions
  reviewRequest: { en: 'Enjoying the app?', zh: '好评申请' },
  reviewRequestContent: {
    en: "You've been using Calvorin Diary for a while. Would you mind leaving a review?",
    zh: '使用Calvorin日记好久了，给个好评鼓励一下我们吧？',
  },
  goToReview: { en: 'Rate now', zh: '鼓励一下' },
  noMoreReminder: { en: "Don't ask again", zh: '不再提醒' },
  optimizationHint: { en: 'Optimization', zh: '优化提示' },
  speedUpImageLoading: { en: 'Speed up image loading', zh: '加速图片加载' },
  enable: { en: 'Enable', zh: '开启' },
  newVersionFound: { en: 'New version found v{0}-{1}', zh: '发现新版本 v{0}-{1}' },
  updateNow: { en: 'Update now', zh: '立即更新' },
  ignoreVersion: { en: "Don't show again", zh: '忽略此版本' },
  annualReportReadyTitle: { en: 'Annual report ready', zh: '年度日记简报来了' },
  annualReportReadyContent: {
    en: 'Your {0} annual diary report is ready.\n(You can also open it later from Sidebar > Year Progress.)',
    zh: '您的{0}年度日记简报已生成，快来看看吧！\n(后续可点击「左侧边栏-年进度条」查看)',
  },
  annualReportLater: { en: 'Later', zh: '稍后' },

  // Errors, and problems with the connection or the database
  errorDetectedAndScreenshot: {
    en: 'An error was detected. Please take a screenshot and send it to the developer:\n{0}\n {1}',
    zh: '检测到错误，可以截图反馈给开发者解决：\n{0}\n {1}',
  },
  connectionLost: {
    en: 'The diary has stopped. Start it again and this page reconnects by itself.',
    zh: 'Calvorin日记已停止运行，重新启动后这里会自动恢复',
  },
  connectionTakeBack: { en: 'Use it here', zh: '在这里继续使用' },
  diaryNotOpened: { en: 'Your diary can’t be opened: {0}', zh: '日记无法打开：{0}' },
  diaryNotOpenedDesc: {
    en: 'Nothing in it was changed. The file is here:',
    zh: '内容没有任何改动，文件在这里：',
  },
  diaryRescued: { en: 'Something was wrong with your diary’s file', zh: '日记文件出过问题' },
  diaryRescuedDesc: {
    en: 'Everything that could be read is here again. Should something be missing, the file that was there is kept as {0}',
    zh: '能读取的内容都已恢复。如有缺失，原来的文件保留在 {0}',
  },
  diaryRescuedByCopy: {
    en: 'Your diary is here again, from its copy of {0} and from all that its file still tells. What you wrote since that copy may be missing.',
    zh: '日记已恢复，内容来自 {0} 的副本和原文件中仍可读取的部分。此后写下的内容可能有缺失。',
  },
  diaryFileKept: { en: 'The file that was there is kept as {0}', zh: '原来的文件保留在 {0}' },
  diaryBegunAnew: {
    en: 'It was gone, and there was no copy of it yet, so your diary begins anew. Your photos are still in its folder.',
    zh: '文件已丢失，也还没有副本，日记只能重新开始。照片仍在日记的文件夹里。',
  },
  diaryNotRescued: {
    en: 'It can’t be read any more, nor can a copy of it, so your diary begins anew. Your photos are still in its folder.',
    zh: '文件已无法读取，也没有可用的副本，日记只能重新开始。照片仍在日记的文件夹里。',
  },
  diaryRescuedWithout: {
    en: 'Entries of these days can’t be read any more: {0}',
    zh: '以下日期有日记已无法读取：{0}',
  },
  lockedOutTitle: { en: 'This diary opens for its owner only', zh: '这本日记只为主人打开' },
  lockedOutDesc: {
    en: 'Its full address stands in the window where the diary was started, in the line that begins with “ready”. Open that address once; afterwards this one works too.',
    zh: '完整的地址在启动日记的那个窗口里，以 ready 开头的那一行。打开一次之后，现在这个地址也就能用了。',
  },
  connectionTaken: { en: 'The diary is open in another tab', zh: '日记已在另一个标签页中打开' },
} as const satisfies TextTable
