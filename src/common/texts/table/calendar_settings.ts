/*
 * Supplies the English and Chinese wording for the calendar's settings: the first day of the week,
 * what a day shows (image, mood or heatmap), the effect of a selected tag, and date numbers. It is
 * one constant object of text pairs, with no logic of its own.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * A key ending in `Desc` explains the setting whose key is the same without that ending, as
 * `showDateNumberDesc` does for `showDateNumber`, so change the two together. No text here has a
 * `{0}` mark, so each can be shown as it stands.
 */
export const calendarSettingsTexts = {
  mondayAsCalendarStart: { en: 'Start weeks on Monday', zh: '每周从周一开始' },
  calendarStyleSection: { en: 'Calendar style', zh: '日历样式' },
  defaultCalendar: { en: 'Default calendar', zh: '默认日历' },
  heatmap: { en: 'Heatmap', zh: '热力图' },
  defaultCalendarStyle: { en: 'Default calendar style', zh: '默认日历样式' },
  defaultOption: { en: 'Default', zh: '默认' },
  calendarStyleImageOrMood: { en: 'Image or mood', zh: '图片或心情' },
  calendarStylePreferImage: { en: 'Prefer image', zh: '优先显示图片' },
  calendarStyleMoodOrImage: { en: 'Mood or image', zh: '心情或图片' },
  calendarStylePreferMood: { en: 'Prefer mood', zh: '优先显示心情' },
  calendarStyleImageOnly: { en: 'Image only', zh: '仅图片' },
  calendarStyleMoodOnly: { en: 'Mood only', zh: '仅心情' },
  calendarStyleWordHeatmap: { en: 'Word-count heatmap', zh: '字数热力图' },
  calendarStyleDiaryHeatmap: { en: 'Diary-count heatmap', zh: '篇数热力图' },
  tagCalendarMood: { en: 'Tag image (mood)', zh: '按标签显示图片或心情' },
  tagCalendarMoodDesc: {
    en: 'When a tag is selected, the home and shared calendar states are determined only by diaries under that tag',
    zh: '选中标签时，首页日历与分享日历只显示该标签下的日记',
  },
  showDateNumber: { en: 'Date numbers', zh: '显示日期数字' },
  showDateNumberDesc: {
    en: 'Whether to show date numbers when images or moods are displayed',
    zh: '有图片或心情时，是否显示日期数字',
  },
  calendarImage: { en: 'Image calendar', zh: '图片日历' },
} as const satisfies TextTable
