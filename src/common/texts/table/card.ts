import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the cards that show entries, and of the actions on them: comments, time capsules, selection of several entries. */
export const cardTexts = {
  // Card styles
  normalCard: { en: 'Normal card', zh: '普通卡片' },
  borderlessCard: { en: 'Borderless card', zh: '无边框卡片' },
  expandedCardCommentIndexHint: {
    en: 'Comments under this card style will always use floor mode',
    zh: '该样式下的评论始终以盖楼方式显示',
  },
  timelineCardWithTop: { en: 'Timeline', zh: '时间轴卡片(轴在上边)' },
  timelineCardWithLeft: { en: 'Timeline card (line on the left)', zh: '时间轴卡片(轴在左边)' },
  bigImageCard: { en: 'Big image card', zh: '大图卡片' },
  magazineCard: { en: 'Magazine card', zh: '杂志卡片' },
  magazineCardDesc: {
    en: 'Shows only diary time, text, and the first image',
    zh: '只显示日记时间、文字和第一张图片',
  },
  newsMagazineCard: { en: 'Magazine card (news)', zh: '杂志卡片(新闻)' },
  newsMagazineCardDesc: {
    en: 'Shows only diary time, text, and the first image, without comments',
    zh: '只显示日记时间、文字和第一张图片，不显示评论',
  },
  mixCard: { en: 'Mix card', zh: '混合卡片' },
  entryNotShown: { en: 'This entry can’t be shown', zh: '这篇日记无法显示' },

  // Numbers of words and comments
  wordCount: { en: 'Word：{0}', zh: '字数：{0}' },
  totalComment: { en: 'Comment(s): {0}', zh: '共 {0} 楼' },

  // Menu after a long press
  moreActions: { en: 'More', zh: '更多' },
  sampleComment: { en: 'This is comment {0}', zh: '这是评论{0}' },
  copyAsTemplate: { en: 'Copy as template', zh: '复制为模板' },
  reburyTimeCapsule: { en: 'Rebury time capsule', zh: '重新埋下时间胶囊' },
  blur: { en: 'Blur', zh: '模糊' },
  cancelBlur: { en: 'Cancel blur', zh: '取消模糊' },
  multiSelect: { en: 'Multi-select', zh: '多选' },
  saveFile: { en: 'Save files', zh: '保存文件' },
  saveFileDesc: {
    en: 'Images are saved to the album, files to the selected directory',
    zh: '图片保存到相册，文件保存到指定目录',
  },
  pinDiarySuccess: { en: 'Pinned successfully', zh: '已置顶' },
  unpinDiarySuccess: { en: 'Unpinned successfully', zh: '已取消置顶' },
  pinDiaryLimitReached: { en: 'You can pin up to 5 diaries', zh: '最多只能添加5个置顶日记' },
  deleteDiaryConfirm: { en: 'Delete this diary?', zh: '确定删除这篇日记吗？' },
  draftDetectedContent: {
    en: 'A draft was detected. Editing this diary will discard the draft.',
    zh: '上次的草稿还在，编辑这篇日记会把它丢弃',
  },
  discardDraft: { en: 'Discard draft', zh: '丢弃草稿' },
  viewDraft: { en: 'View draft', zh: '查看草稿' },

  // Time capsules, which can't be read before their date
  timeCapsuleSummary: { en: 'Buried on {0}\nOpens on {1}', zh: '于 {0} 埋下\n将于 {1} 开启' },
  timeCapsuleOpenHint: {
    en: 'Sometimes the meaning of a time capsule lies in those first, most honest thoughts.\nDo you really want to open it now?',
    zh: '时间胶囊的意义有时候就在于最初的最真实的想法。\n真的要现在就查看它吗？',
  },
  pressedByMistake: { en: 'Not now', zh: '再等等' },
  timeCapsuleReburyComment: {
    en: 'The time capsule from {0} was reburied on {1} and will open on {2}.',
    zh: '{0} 的时间胶囊于 {1} 埋下，将于 {2} 展示',
  },
  timeCapsuleDeleteConfirm: { en: 'Delete this time capsule?', zh: '确定删除这个时间胶囊吗？' },

  // Comments
  commentInputHint: { en: 'Please input comment', zh: '写下你的评论...' },
  send: { en: 'Send', zh: '发送' },
  commentFloor: { en: 'Floor {0}', zh: '{0}楼' },
  commentSuccess: { en: 'Comment success', zh: '评论成功' },
  commentEditSuccess: { en: 'Edit succeeded', zh: '编辑成功' },
  commentEditFailed: { en: 'Edit failed: {0}', zh: '编辑失败: {0}' },
  deleteCommentWarn: { en: 'Attention: delete operation is irrevocable.', zh: '注意：删除操作不可撤销' },
  deleteCommentConfirm: {
    en: 'Deleting cannot be undone. Delete this comment?',
    zh: '删除操作不可撤销，确定删除这条评论吗？',
  },

  // Actions on several selected entries
  selectedDiaries: { en: 'Selected diaries ({0})', zh: '已选日记({0})' },
  pleaseSelectDiary: { en: 'Please select a diary', zh: '请先选择日记' },
  confirmDeleteSelectedDiaries: { en: 'Delete the selected diaries?', zh: '确定删除选中的日记吗？' },
  setSelectedDiaryMoodConfirm: {
    en: 'This action cannot be undone. Apply the same mood to the selected diaries?',
    zh: '操作不可撤销，确定为选中的日记设置相同的心情吗？',
  },
  clearSelectedDiaryMoodConfirm: {
    en: 'Clear the mood for the selected diaries?',
    zh: '确定清除选中日记的心情吗？',
  },
  setSelectedDiaryLocationConfirm: {
    en: 'Set the location of the selected diaries to ({0})?',
    zh: '确认将选中日记的位置设置为({0})吗?',
  },
  removeTagRelationConfirm: {
    en: 'This action cannot be undone. Remove tag "{0}" from the selected diaries?',
    zh: '操作不可撤销，确认要移除标签"{0}"与所选日记的关联吗？',
  },
  removeSelectedDiariesFromTagConfirm: {
    en: 'Remove {1} selected diar(ies) from tag "{0}"?',
    zh: '确定要从标签“{0}”中移出{1}篇日记吗？',
  },
  attachSuccess: { en: 'Linked successfully', zh: '设置成功' },
  removeSuccess: { en: 'Remove success', zh: '移除成功' },
} as const satisfies TextTable
