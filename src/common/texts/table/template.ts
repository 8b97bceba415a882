import type { TextTable } from '#common/texts/text_table.ts'

/** Texts about templates for entries, the market for templates, and dividers. */
export const templateTexts = {
  // Using and editing templates
  templateTips: {
    en: '1. Template will be inserted at the cursor.\n2. If template title is same as someone tag, then when you choose the template, will auto add tag which content same as template title.',
    zh: '1. 模板内容会插入到光标处。\n2. 如果模板名称与标签名称相同，那么选择某个模板时，会自动添加与模板同名的标签。',
  },
  editTemplate: { en: 'Edit template', zh: '编辑模板' },
  editTemplateTitleHint: { en: 'Input title', zh: '请输入模板标题' },
  editTemplateContentHint: { en: 'Input template', zh: '请输入模板内容' },
  templateTitleOrContentEmptyHint: { en: 'Title or template is empty', zh: '标题或模板内容不能为空' },
  templateImportSuccess: { en: 'Import succeeded', zh: '导入成功' },
  deleteHint: { en: 'Confirm to delete?', zh: '删除操作不可撤销，确认删除吗？' },

  // Market, where users get templates from other users
  templateMarket: { en: 'Template market', zh: '模板库' },
  templateSearchHint: { en: 'Search template name or author', zh: '搜索模板名称或作者' },
  add: { en: 'Add', zh: '加入' },
  added: { en: 'Added', zh: '已添加' },
  templateAddedToLocal: { en: 'Added to local templates', zh: '已添加到本地模板' },

  // Submitting a template to the market
  templateContribution: { en: 'Template submission', zh: '模板投稿' },
  inputTemplateName: { en: 'Enter a template name', zh: '请输入模板名称' },
  inputTemplateContent: { en: 'Enter template content', zh: '请输入模板内容' },
  inputAuthor: { en: 'Enter the author', zh: '请输入作者' },
  anonymousUser: { en: 'Anonymous user', zh: '匿名用户' },
  noLocalTemplates: { en: 'No local templates', zh: '暂无本地模板' },
  templateNameTooLong: {
    en: 'Template name cannot exceed 50 characters',
    zh: '模板名称长度不能超过50个字符',
  },
  authorTooLong: { en: 'Author name cannot exceed 50 characters', zh: '作者长度不能超过50个字符' },
  loginFirst: { en: 'Please sign in first', zh: '请先登录' },
  submit: { en: 'Submit', zh: '提交' },
  submitSuccessWaitReview: {
    en: 'Submitted successfully. Please wait for review.',
    zh: '提交成功，请等待审核',
  },
  submitFailed: { en: 'Submit failed', zh: '提交失败' },

  // Reviewing submitted templates
  templateReview: { en: 'Template review', zh: '模板审核' },
  approve: { en: 'Approve', zh: '通过' },
  reject: { en: 'Reject', zh: '拒绝' },
  approveTemplateConfirm: { en: 'Approve this template?', zh: '确定通过该模板吗？' },
  rejectTemplateConfirm: { en: 'Reject this template?', zh: '确定拒绝该模板吗？' },
  approved: { en: 'Approved', zh: '已通过' },
  rejected: { en: 'Rejected', zh: '已拒绝' },
  noPendingTemplates: { en: 'No templates pending review', zh: '暂无待审核模板' },

  // Dividers between parts of an entry
  dividerGuide: { en: 'Divider guide', zh: '分割线说明' },
  dividerGuideDesc: {
    en: '1. Dividers have two modes: repeated elements and fixed elements.\n2. Repeated elements fill the whole diary width by repeating content. Presets use this mode.\n3. Fixed elements are shown only once, for example "--- I am awesome ---".\n4. Text of up to 5 characters is treated as repeated elements; otherwise it is treated as a fixed element.\n5. Built-in dividers are repeated elements.\n6. Long press a custom divider to delete it.',
    zh: '1. 分割线分为两种，重复元素与指定元素。\n2. 重复元素：重复某些元素，填充整个日记宽度。预设的都是重复元素。\n3. 指定元素：指定某些元素，不重复，比如"--- 我是一个很棒的人 ---" 只会出现一次。\n4. 不超过5个字符的文字按照重复元素的规则显示，反之按照指定元素的规则显示。\n5. 内置列表的分割线都属于重复元素。\n6. 长按自定义分割线可删除。',
  },
  customDividerContent: { en: 'Custom divider content', zh: '自定义分割线内容' },
  saveTemplateSuccess: { en: 'Saved as template', zh: '已保存为模板' },
  dividerTemplateExists: { en: 'This divider template already exists', zh: '该分割线模板已存在' },
  maxCustomDividerTemplates: {
    en: 'You can save up to {0} custom divider templates',
    zh: '自定义分割线模板最多 {0} 条',
  },
  manageCustomDividers: { en: 'Manage custom dividers', zh: '管理自定义分割线' },
  deleteDividerTemplate: { en: 'Delete divider template', zh: '删除分割线模板' },
  deleteDividerTemplateConfirm: { en: 'Delete this divider template?', zh: '确定要删除这个分割线模板吗？' },
  deleteDividerTemplateWithContent: { en: 'Delete "{0}"?', zh: '确定要删除 "{0}" 吗？' },
} as const satisfies TextTable
