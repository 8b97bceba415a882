/*
 * Supplies the English and Chinese wording for listing, editing, moving, deleting and choosing
 * tags, and for the tag settings. The entries are constant data without logic; the import is
 * type-only and vanishes at runtime. Many of them describe one model of two levels, in which a
 * first level tag may have secondary tags beneath it, so a change to that model touches hints,
 * confirmations and settings texts together.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * The texts for refusals follow from the limit of two levels: with "tag2" under "tag1", turning
 * "tag1" into a secondary tag would push "tag2" to a third level. Argument order matters in
 * moveTagDiaryConfirm, where {0} is the tag that loses its diaries and {1} the one that receives
 * them; swapped, the user would confirm the opposite move. Quotes and the # in deleteTagConfirm
 * belong to the pattern, so pass the bare name: "work" gives "(#work)".
 */
export const tagTexts = {
  // Drawer with all tags
  pinnedTags: { en: 'Pinned tags', zh: '置顶标签' },
  allTags: { en: 'Tags', zh: '标签' },
  archivedTag: { en: 'Archived Tag', zh: '归档标签' },
  totalTagCount: { en: 'Total {0} tag(s)', zh: '共{0}个标签' },
  searchTags: { en: 'Search tags', zh: '搜索标签' },
  tagLoadFailed: { en: 'Failed to load tags', zh: '标签加载失败' },

  // Actions on a tag
  tagPin: { en: 'Pin', zh: '置顶' },
  tagUnpin: { en: 'Unpin', zh: '取消置顶' },
  turnToFirstLevelTag: { en: 'To first level tag', zh: '转为一级标签' },
  turnToSecondaryLevelTag: { en: 'To secondary level tag', zh: '转为二级标签' },
  selectFirstLevelTag: { en: 'Select parent tag', zh: '选择一级标签' },
  archive: { en: 'Archive', zh: '归档' },
  cancelArchive: { en: 'Cancel Archive', zh: '取消归档' },
  moveTagDiaries: { en: 'Move diaries under this tag', zh: '移动该标签下的日记' },
  moveTagDiariesDesc: {
    en: 'Move all diary relations under this tag to another tag',
    zh: '将该标签下的所有日记移动到另一个标签',
  },
  moveTagDiaryConfirm: {
    en: 'This action cannot be undone. Move all diary relations from "{0}" to "{1}"?',
    zh: '移动操作不可撤销，确定要将"{0}"下的所有日记关联移动到"{1}"吗？',
  },
  deleteTagConfirm: {
    en: 'This action cannot be undone. Delete tag (#{0})?',
    zh: '删除操作不可撤销，确认删除标签(#{0})吗？',
  },
  cantDeleteWithSecondaryTagHint: {
    en: 'Cant delete with secondary tags',
    zh: '该标签下有二级标签，无法删除',
  },
  cantDowngradeWithSecondaryTagHint: {
    en: 'Cant downgrade with secondary tags',
    zh: '该标签下有二级标签，无法转为二级标签',
  },

  // Creating and editing a tag
  createNewTag: { en: 'Create tag', zh: '创建标签' },
  editTag: { en: 'Edit tag：{0}', zh: '修改标签{0}' },
  tagCreateTip: {
    en: 'Tip: Up to two tag levels are supported. When the input format is "tag1/tag2", the app will create "tag1" and "tag2" separately if needed, and set "tag2" as a secondary tag under "tag1".',
    zh: 'Tip：最多支持二级标签；输入格式为"标签1/标签2"时，会自动分别创建"标签1"和"标签2"(如果不存在的话)，并将"标签2"设置为"标签1"的二级标签',
  },
  tagCannotBeEmpty: { en: 'Tag cannot be empty', zh: '标签不能为空' },
  tagCreateExistHint: { en: 'Tag "{0}" existed', zh: '标签"{0}"已经存在' },
  tagParentMustBeFirstLevel: { en: '{0} is a secondary tag', zh: '{0} 是一个二级标签' },
  maxTwoLevelTags: { en: 'Only two tag levels are supported', zh: '最多支持二级标签' },

  // Choosing the tags of an entry
  searchOrDeleteTag: { en: 'Search or create tag', zh: '搜索或创建标签' },
  create: { en: 'Create', zh: '创建' },
  selectedTag: { en: 'Selected', zh: '已选' },
  unselectedTag: { en: 'Unselected', zh: '未选' },

  // Settings
  tagConfig: { en: 'Tag settings', zh: '标签配置' },
  showFirstLevelTag: { en: 'Show First Level Tag', zh: '显示一级标签' },
  showFirstLevelTagDesc: {
    en: 'Whether to show first level tag when selecting and displaying second level tag',
    zh: '选择和显示二级标签时，是否同时显示一级标签',
  },
  showArchivedInSelect: { en: 'Show archived tags in selection page', zh: '在选择页面显示归档标签' },
} as const satisfies TextTable
