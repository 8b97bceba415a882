import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the album, which shows the photos and other media of all entries and comments. */
export const albumTexts = {
  diaryAlbum: { en: 'Diary Medias', zh: '日记相册' },
  commentAlbum: { en: 'Comment Medias', zh: '评论相册' },
  showDiaryAndDate: { en: 'Show diary and date', zh: '显示日记与日期' },
  showByDay: { en: 'Show by day', zh: '按天显示' },
  showByMonth: { en: 'Show by month', zh: '按月显示' },
  tapToSwitchToMonth: { en: 'Tap to switch to month view', zh: '点击切换为按月显示' },
  tapToSwitchToDay: { en: 'Tap to switch to day view', zh: '点击切换为按天显示' },
  all: { en: 'All', zh: '全部' },
  imageWidget: { en: 'Image', zh: '图片' },
  tagFilter: { en: 'Tag filter', zh: '标签筛选' },
  noTag: { en: 'No tag', zh: '无标签' },
  clearTagFilter: { en: 'Clear tag filter', zh: '清除标签筛选' },
  clearTagFilterDesc: {
    en: 'Clear selected tags and the untagged condition',
    zh: '清除已选标签与“无标签”条件',
  },
  selectedItemsCount: { en: '{0} selected', zh: '已选 {0} 项' },
  includeNoTag: { en: 'Include untagged', zh: '包含无标签的内容' },
  notSelected: { en: 'Not selected', zh: '未选择' },
  checkOriginDiary: { en: 'View detail', zh: '查看日记' },
  searchAlbumTags: { en: 'Search album tags', zh: '搜索相册标签' },
  noMoreAlbumSelectableTags: {
    en: 'No more available tags for this album',
    zh: '相册里没有更多可选的标签了',
  },
} as const satisfies TextTable
