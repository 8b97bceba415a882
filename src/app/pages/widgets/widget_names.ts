import type { WidgetPart } from '#app/state/widgets/widget_config_state.ts'
import { S } from '#common/texts/s.ts'

/** Titles of the home screen widgets, in the order of the tabs on their settings page. */
export const widgetNames: Readonly<Record<WidgetPart, () => string>> = {
  diaryConfig: () => S.widgetDiary,
  barConfig: () => S.barSummaryStatistics,
  heatMapConfig: () => S.calendarHeatmap,
  moodCalendarConfig: () => S.calendarMood,
  imageCalendarConfig: () => S.calendarImage,
  imageConfig: () => S.imageWidget,
  signConfig: () => S.signAdd,
}
