import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the editor, where the user writes an entry and chooses its mood, weather and place. */
export const editorTexts = {
  // The page itself
  diaryInputPlaceholder: { en: 'Record your now event or mood...', zh: '记录此刻的点滴与心情...' },
  timeCapsuleEditHint: {
    en: 'Write down any you want to say to yourself in time capsule',
    zh: '写下想对未来的自己说的话...',
  },
  timeCapsule: { en: 'Wow, You unlocked Time Capsule', zh: '哇，你解锁了时间胶囊' },
  timeCapsuleTips: {
    en: '1. Long press the edit button on the home page to trigger time capsule.\n2. Default day is "Tomorrow".\n3. The time capsule diary will have a capsule icon when it is displayed.',
    zh: '时间胶囊的初衷是我期望可以和自己和解，配合评论使用，当然你也可以扩展你的用途\n1. 通过长按首页的编辑按钮，可以触发编辑时间胶囊\n2. 时间胶囊编辑时，默认选中的是"明天"，更改时间只能从明天开始.\n3. 时间胶囊在显示时会有一个胶囊图标',
  },
  clipboardTip: {
    en: 'Detect your clipboard has content, paste now?',
    zh: '剪切板里有内容，现在粘贴吗？',
  },
  saveDiaryHint: { en: 'Pls input content or add image', zh: '先写点什么，或添加一张图片吧' },
  unsupportedFormatContent: { en: 'Unsupported formatted content [{0}]', zh: '不支持格式内容[{0}]' },

  // Toolbar buttons
  editorDate: { en: 'Date', zh: '日期' },
  editorTime: { en: 'Time', zh: '时间' },
  editorTodo: { en: 'TODO', zh: '待办' },
  editorOrderList: { en: 'Ordered List', zh: '有序列表' },
  editorUnOrderList: { en: 'Unordered List', zh: '无序列表' },
  editorBold: { en: 'Bold', zh: '加粗' },
  strikethrough: { en: 'Strikethrough', zh: '删除线' },
  editorUnderline: { en: 'Underline', zh: '下划线' },
  editorItalic: { en: 'Italic', zh: '斜体' },
  divider: { en: 'Divider', zh: '分割线' },
  editorBlockQuote: { en: 'Quote', zh: '引用' },
  editorLink: { en: 'Link', zh: '链接' },
  editorSuperLink: { en: 'Super link', zh: '超级链接' },
  editorH1: { en: 'Heading 1', zh: '标题1' },
  editorH2: { en: 'Heading 2', zh: '标题2' },
  editorH3: { en: 'Heading 3', zh: '标题3' },
  fontSizeButton: { en: 'FontSize', zh: '字号' },
  editorFontSize: { en: 'Font Size', zh: '字体大小' },
  editorTextColor: { en: 'Text Color', zh: '字体颜色' },
  editorBackgroundColor: { en: 'Background Color', zh: '背景颜色' },
  editorIndentIncrease: { en: 'Increase Indentation', zh: '增加缩进' },
  editorIndentDecrease: { en: 'Decrease Indentation', zh: '减少缩进' },
  editorAlignment: { en: 'Alignment', zh: '对齐方式' },
  editorAlignLeft: { en: 'Align left', zh: '左对齐' },
  editorAlignCenter: { en: 'Align center', zh: '居中对齐' },
  editorAlignRight: { en: 'Align right', zh: '右对齐' },
  editorAlignJustify: { en: 'Justify', zh: '两端对齐' },
  undo: { en: 'Undo', zh: '撤销' },
  editorRedo: { en: 'Redo', zh: '重做' },
  editorClear: { en: 'Clear Formatting', zh: '清除格式' },
  editToolbarRichTextButton: { en: 'Rich text', zh: '富文本' },
  album: { en: 'Album', zh: '相册' },
  record: { en: 'Record', zh: '录音' },
  iconSize: { en: 'Icon size', zh: '图标大小' },

  // Mood
  recentlyUsed: { en: 'Recent', zh: '最近' },
  noRecentEmojis: { en: 'No recently used emojis', zh: '暂无最近使用的表情' },
  greenCalvorinMood: { en: 'Green calvorin', zh: '绿叶' },
  mapleMood: { en: 'Maple', zh: '枫叶' },
  inputEmoji: { en: 'Input emoji', zh: '输入一个表情' },
  emojiExistHint: { en: 'Emoji {0} existed', zh: '表情{0}已存在' },

  // Weather
  sunny: { en: 'Sunny', zh: '晴' },
  rain: { en: 'Rain', zh: '雨' },
  cloud: { en: 'Cloud', zh: '多云' },
  snow: { en: 'Snow', zh: '雪' },
  sunrise: { en: 'Sunrise', zh: '日出' },
  sunset: { en: 'Sunset', zh: '日落' },
  moonStars: { en: 'MoonStars', zh: '夜深' },

  // Place
  locationSearchOrAddHint: { en: 'Search location / add address', zh: '搜索位置/添加地址' },
  manage: { en: 'Manage', zh: '管理' },
  locationCurrent: { en: 'Current location', zh: '当前位置' },
  locationGetCurrent: { en: 'Get current location', zh: '获取当前位置' },
  locationLocating: { en: 'Locating...', zh: '定位中...' },
  locationRefresh: { en: 'Refresh location', zh: '重新定位' },
  locationShowSimpleAddress: { en: 'Show short address', zh: '显示简短地址' },
  locationShowDetailedAddress: { en: 'Show full address', zh: '显示详细地址' },
  locationFetchFailed: { en: 'Unable to get current location', zh: '无法获取当前位置' },
  locationRecommended: { en: 'Suggested locations', zh: '推荐位置' },
  locationFrequent: { en: 'Frequent locations', zh: '常用位置' },
  locationExistHint: { en: 'Location {0} existed', zh: '地址{0}已存在' },

  locationUpgradeHint: {
    en: 'You have started to use places. So that all goes well, update the app on all of your devices.',
    zh: '检测到你开始使用定位功能。为保证体验一致，建议将所有旧版本 App 一并升级。',
  },

  // Map apps
  mapAppBaidu: { en: 'Baidu Maps', zh: '百度地图' },
  mapAppAmap: { en: 'Amap', zh: '高德地图' },
  mapAppTencent: { en: 'Tencent Maps', zh: '腾讯地图' },
  mapAppGoogle: { en: 'Google Maps', zh: '谷歌地图' },
  installMapSoftwareHint: { en: 'Please install a map app first', zh: '请先安装地图App' },

  // Time and place of a photo
  chooseImageExtraInfo: { en: 'Choose image extra info', zh: '选择图片额外信息' },
  imageExtraInfoTime: { en: 'Image time', zh: '拍摄时间' },
  imageExtraInfoLocation: { en: 'Image location', zh: '拍摄地点' },
} as const satisfies TextTable
