import type { TextTable } from '#common/texts/text_table.ts'
import { welcomeStory } from '#common/texts/welcome_story.ts'

/** Name of the app, and texts of its first start and of the entries that a new diary contains. */
export const firstStartTexts = {
  appName: { en: 'CalvorinDiary', zh: 'Calvorin日记' },
  title: { en: 'CalvorinDiary', zh: 'Calvorin日记' },

  // Shortcuts of the app's icon on the home screen
  addDiaryQuickAction: { en: 'Add diary', zh: '添加日记' },

  // Consent to the privacy policy
  privacyPolicyPromptTitle: { en: 'CalvorinDiary privacy notice', zh: 'Calvorin日记隐私政策提示' },
  privacyPolicyPromptIntroPrefix: {
    en: 'Thanks for downloading CalvorinDiary. We take your personal information seriously and want to use',
    zh: '感谢您下载Calvorin日记！我们非常重视您的个人信息保护，我们希望通过',
  },
  privacyPolicyLinkLabel: { en: 'Privacy Policy', zh: '《隐私政策》' },
  privacyPolicyPromptIntroMiddle: {
    en: 'to help you understand how we handle your personal information. Please read it carefully and make sure you understand it before continuing to use the app.',
    zh: '帮助您了解我们对您的个人信息的处理规则，请您在继续使用我们的软件前，务必认真仔细阅读，并确认充分理解我们的',
  },
  agreeAndContinue: { en: 'Agree and continue', zh: '同意并继续' },
  diaryClosed: { en: 'The diary is closed', zh: '日记已合上' },
  disagreeAndExit: { en: 'Decline and exit', zh: '不同意并退出' },

  // Entries of a new diary
  homeTipAppStory: {
    en: welcomeStory(
      'en',
      'This diary keeps every little thing and every mood of yours, until you want to talk about them again...',
    ),
    zh: welcomeStory(
      'zh',
      '你写下的每一篇日记，都是一份小小的纪念。日后重读，那天的点滴与心情便会重新浮现……',
    ),
  },
  homeTipAppStorySimple: { en: welcomeStory('en'), zh: welcomeStory('zh') },
  homeTipLongClickDiaryCanTriggerMoreOptions: {
    en: 'Long click diary can trigger more options.',
    zh: '长按日记可以有更多操作',
  },
  homeTipTryDragDownCurrentPage: { en: 'Try drag down current page.', zh: '试试下拉当前页面' },
} as const satisfies TextTable
