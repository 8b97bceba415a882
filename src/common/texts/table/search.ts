import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the search and its filters, and names of the orders in which lists can be sorted. */
export const searchTexts = {
  search: { en: 'Search', zh: '搜索' },
  searchHint: { en: 'Input diary content, mood, location', zh: '搜索日记内容、心情、位置' },
  searchHistory: { en: 'Search history', zh: '搜索历史' },
  searchQuickOptions: { en: 'Search for specified content', zh: '按条件搜索' },
  searchHistoryLongPressTip: {
    en: 'Tip: Long-press a search history item to delete it',
    zh: '长按一条历史可将其删除',
  },
  clearSearchHistoryConfirm: { en: 'Clear search history?', zh: '确定清空搜索历史吗？' },
  searchEmptyResult: { en: 'Nothing found', zh: '什么也没有找到' },
  totalDiary: { en: 'All {0} {0|diary|diaries}', zh: '共{0}篇' },

  // Filters
  conditionOr: { en: 'Or', zh: '或' },
  conditionAnd: { en: 'And', zh: '且' },
  showSecondaryTagDiaries: {
    en: 'Include diaries under secondary tags when a primary tag is selected',
    zh: '选中一级标签时，包含其二级标签的日记',
  },
  noLimit: { en: 'No limit', zh: '不限' },
  unset: { en: 'Unset', zh: '未设置' },
  display: { en: 'Display', zh: '显示' },
  textAndImage: { en: 'Text or Image', zh: '文字或图片' },
  justText: { en: 'Include Text', zh: '包含文字' },
  justImage: { en: 'Include Image', zh: '包含图片' },

  // Active filters
  specificSearch: { en: 'Specific search', zh: '搜索条件' },
  timeFilterRange: { en: 'Time:{0}-{1}', zh: '时间:{0}-{1}' },
  tagConditionFilter: { en: 'Tags: {0}', zh: '标签: {0}' },
  tagWithName: { en: 'Tag：{0}', zh: '标签：{0}' },
  secondaryFilterAnd: { en: 'Secondary filter (AND)', zh: '在结果中筛选' },
  discover: { en: 'Discover', zh: '发现' },

  // Orders of lists
  commentOrder: { en: 'Comment order', zh: '评论排序' },
  orderByCommentTime: { en: 'Sort by comment time', zh: '按评论时间排序' },
  orderByDiaryTime: { en: 'Sort by diary time', zh: '按日记时间排序' },
  orderByTime: { en: 'Sort by time', zh: '按时间排序' },
  orderByStarCount: { en: 'Sort by rating', zh: '按评分排序' },
  fromMostToLeast: { en: 'Most to least', zh: '从高到低' },
  fromLeastToMost: { en: 'Least to most', zh: '从低到高' },
  starCount: { en: 'Rating', zh: '评分' },
} as const satisfies TextTable
