import { ColorExt } from '#common/colour/color_ext.ts'
import { StringColorExtension } from '#common/colour/string_color_extension.ts'
import { boolean, listOf, nested, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Actions that a tap on a home screen widget can have. */
export const clickActions = ['toDetail', 'openApp', 'toAddDiary'] as const

export type ClickAction = (typeof clickActions)[number]

/** Defines a field for a colour of a widget. An empty string stands for the default colour, which is never stored itself. */
const colour = () => text().default('')
const clickAction = (defaultAction: ClickAction = 'openApp') => oneOf(clickActions).default(defaultAction)
/**
 * Fields of a widget's settings that select entries by their tags. They are only used in `diaryConfig`. In the settings of the
 * other widgets they keep what an older app version has stored.
 */
const filter = { tags: listOf(text().codec).default([]), showSelectedTag: boolean().default(true) }
const style = { useDefault: boolean().default(true), backgroundColor: colour(), fontColor: colour() }

const WidgetDiaryConfig = record('WidgetDiaryConfig', {
  ...style,
  clickAction: clickAction(),
  ...filter,
  followAppTheme: boolean().default(false),
  /** Whether a tap on the widget with the user's signature begins a new entry. */
  openSignToAdd: boolean().default(true),
})

const WidgetBarConfig = record('WidgetBarConfig', {
  useDefault: boolean().default(true),
  barColor: colour(),
  barBackgroundColor: colour(),
  backgroundColor: colour(),
  fontColor: colour(),
  clickAction: clickAction(),
  ...filter,
})

const WidgetHeatMapConfig = record('WidgetHeatMapConfig', {
  useDefault: boolean().default(true),
  levelZeroColor: colour(),
  levelOneColor: colour(),
  levelTwoColor: colour(),
  levelThreeColor: colour(),
  levelFourColor: colour(),
  levelZeroFontColor: colour(),
  levelOneFontColor: colour(),
  levelTwoFontColor: colour(),
  levelThreeFontColor: colour(),
  levelFourFontColor: colour(),
  backgroundColor: colour(),
  fontColor: colour(),
  clickAction: clickAction(),
  ...filter,
})

const WidgetImageCalendarConfig = record('WidgetImageCalendarConfig', {
  useDefault: boolean().default(true),
  /** Whether a calendar widget shows the day's number on days with a mood. On days with a photo it always does. */
  showDate: boolean().default(false),
  backgroundColor: colour(),
  fontColor: colour(),
  clickAction: clickAction(),
  ...filter,
})

const WidgetSignConfig = record('WidgetSignConfig', { ...style, clickAction: clickAction() })

const WidgetImageConfig = record('WidgetImageConfig', {
  showDate: boolean().default(true),
  clickAction: clickAction('toDetail'),
  ...filter,
})

const fields = record('WidgetConfig', {
  enableWidget: boolean().default(false), // unused, keeps what an older app version has stored
  diaryConfig: nested(WidgetDiaryConfig).default(WidgetDiaryConfig.of({})),
  barConfig: nested(WidgetBarConfig).default(WidgetBarConfig.of({})),
  heatMapConfig: nested(WidgetHeatMapConfig).default(WidgetHeatMapConfig.of({})),
  moodCalendarConfig: nested(WidgetImageCalendarConfig).default(WidgetImageCalendarConfig.of({})),
  imageCalendarConfig: nested(WidgetImageCalendarConfig).default(WidgetImageCalendarConfig.of({})),
  signConfig: nested(WidgetSignConfig).default(WidgetSignConfig.of({})),
  imageConfig: nested(WidgetImageConfig).default(WidgetImageConfig.of({})),
})

export type WidgetConfig = ReturnType<typeof fields.of>

const ink = 0xff0c101b
const barColor = 0xffc97a26

const defaultColours = {
  backgroundColor: 0xffffffff,
  fontColor: ink,
  barColor,
  barBackgroundColor: ColorExt.withOpacity(barColor, 0.1),
  levelZeroColor: 0xffeff2f5,
  levelOneColor: 0xffaceebb,
  levelTwoColor: 0xff4ac26b,
  levelThreeColor: 0xff2da44e,
  levelFourColor: 0xff116329,
  levelZeroFontColor: ink,
  levelOneFontColor: ink,
  levelTwoFontColor: ink,
  levelThreeFontColor: ink,
  levelFourFontColor: 0xffffffff,
} as const

export type WidgetColour = keyof typeof defaultColours

export type WidgetPartColours = { readonly useDefault: boolean } & {
  readonly [Name in WidgetColour]?: string
}

/** Settings of the home screen widgets: how they look, what they show, and what a tap on each does. */
export const WidgetConfig = {
  ...fields,

  /** Returns the colour with which a part of a widget is drawn, as an ARGB number. */
  colourOf(part: WidgetPartColours, name: WidgetColour): number {
    const chosen = part.useDefault ? '' : (part[name] ?? '')
    return /^#?([\da-f]{2}){3,4}$/i.test(chosen) ? StringColorExtension.toColor(chosen) : defaultColours[name]
  },
}
