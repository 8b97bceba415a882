import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the introduction, which leads a new user in four steps to the first entry. */
export const onboardingTexts = {
  onboardingTitle: { en: 'First steps', zh: '新手引导' },
  onboardingLater: { en: 'Later', zh: '稍后' },
  onboardingBack: { en: 'Back', zh: '上一步' },
  onboardingNext: { en: 'Next', zh: '下一步' },
  onboardingWrite: { en: 'Start writing', zh: '开始写第一篇' },
  onboardingPreparing: { en: 'Getting ready', zh: '正在准备' },

  // Step 1: calendar
  onboardingCalendar: { en: 'Which calendar would you like?', zh: '先选你想看见的日历' },
  onboardingCalendarDesc: {
    en: 'Add moods or photos, and every month looks like yours.',
    zh: '添加心情或者照片，让你的每个月都特别。',
  },
  onboardingPhotos: { en: 'Photo calendar', zh: '图片日历' },
  onboardingPhotosDesc: { en: 'A month made of photos', zh: '用照片拼出这个月' },
  onboardingMoods: { en: 'Mood calendar', zh: '心情日历' },
  onboardingMoodsDesc: { en: 'How each day felt', zh: '用心情回看每天的状态' },
  onboardingCalendarHint: {
    en: 'Tap a calendar to have it on the first page',
    zh: '点击任一日历即可切换首页展示方式',
  },

  // Step 2: theme
  onboardingTheme: { en: 'Pick the colours for now', zh: '挑一套现在就想用的颜色' },
  onboardingThemeDesc: {
    en: 'A tap puts them on at once. All of them are kept among your custom themes.',
    zh: '点选后会直接切换当前 APP 主题；这些色调也会完整保存到自定义主题。',
  },
  starterMorning: { en: 'Morning green', zh: '晨光浅绿' },
  starterMorningDesc: { en: 'Fresh and light, for every day.', zh: '清爽、轻盈，适合日常记录。' },
  starterNight: { en: 'Quiet night', zh: '夜间静默' },
  starterNightDesc: { en: 'Dark and dim, for writing before sleep.', zh: '低亮度夜间主题，适合睡前写。' },
  starterFilm: { en: 'Warm film', zh: '胶片暖色' },
  starterFilmDesc: {
    en: 'Like old photographs, for a diary of pictures.',
    zh: '偏照片与回忆感，适合图片日记。',
  },
  starterPaper: { en: 'Plain paper', zh: '极简纸面' },
  starterPaperDesc: { en: 'Clean and calm, like a quiet sheet.', zh: '干净克制，像一张安静的纸。' },
  starterSalt: { en: 'Sea salt blue', zh: '海盐蓝' },
  starterSaltDesc: { en: 'Bright and soft, all year round.', zh: '明亮、柔和，适合全年使用。' },
  starterSampleLife: { en: 'life', zh: '生活' },
  starterSamplePhotos: { en: 'photos', zh: '照片' },

  // Step 3: tags
  onboardingTags: { en: 'Small words for your diary', zh: '给日记准备几个小暗号' },
  onboardingTagsDesc: {
    en: 'Choose tags that sound like you. They are made for you; one that you have already isn’t made twice.',
    zh: '选一些更像你自己的标签。它们会自动创建，已有同名标签不会重复。',
  },
  starterTagScattered: { en: '🧩odd bits', zh: '🧩今天很碎' },
  starterTagMeals: { en: '🍚good food', zh: '🍚好好吃饭' },
  starterTagHealed: { en: '🌿healed', zh: '🌿被治愈了' },
  starterTagWaves: { en: '🌊stirred up', zh: '🌊心里有浪' },
  starterTagIdea: { en: '💡bright idea', zh: '💡灵感闪回' },
  starterTagWalk: { en: '🚶city walk', zh: '🚶城市漫游' },
  starterTagReview: { en: '🧠think again', zh: '🧠值得复盘' },
  starterTagWin: { en: '🏅small win', zh: '🏅小小胜利' },
  starterTagKeep: { en: '📌to keep', zh: '📌想留住' },
  starterTagPrivate: { en: '🔒just for me', zh: '🔒不想公开' },
  starterTagLuck: { en: '🎈small luck', zh: '🎈小小幸运' },
  starterTagBody: { en: '🫀body talk', zh: '🫀身体信号' },

  // Step 4: other features
  onboardingFeatures: { en: 'There is more to find!', zh: '更多特性等你探索！' },
  onboardingFeaturesDesc: { en: 'But first, your first entry.', zh: '快去书写你的第一个日记吧～' },
  featureLocal: { en: 'On your device', zh: '本地优先' },
  featureLocalDesc: { en: 'Backup and sync begin when you want them.', zh: '备份和同步，等你想好再开。' },
  featureFonts: { en: 'Your own font', zh: '自定义字体' },
  featureFontsDesc: { en: 'Read and write in letters that you like.', zh: '换成更顺眼的阅读和书写节奏。' },
  featureTemplates: { en: 'Templates', zh: '日记模板' },
  featureTemplatesDesc: {
    en: 'Books, films, looking back: begin with a tap.',
    zh: '读书、观影、复盘都能一键开写。',
  },
  featureReview: { en: 'Random memory', zh: '随机回忆' },
  featureReviewDesc: { en: 'Now and then, a day of somebody you were.', zh: '偶尔翻到过去某一天的自己。' },
  featureThatDay: { en: 'On this day', zh: '那年今日' },
  featureThatDayDesc: { en: 'What happened today in other years.', zh: '看看往年的今天发生过什么。' },
  featureFiveYears: { en: 'Five-year diary', zh: '五年日记' },
  featureFiveYearsDesc: { en: 'One day in five years, side by side.', zh: '同一天的几年，放在一起看。' },
  featureRichText: { en: 'Rich text', zh: '富文本' },
  featureRichTextDesc: {
    en: 'Headings, lists, quotes: what matters stays.',
    zh: '标题、列表、引用和重点都能留下。',
  },
  featureLock: { en: 'A lock', zh: '隐私锁' },
  featureLockDesc: { en: 'What is only for you stays behind it.', zh: '不想公开的，就先放在这里。' },
} as const satisfies TextTable
