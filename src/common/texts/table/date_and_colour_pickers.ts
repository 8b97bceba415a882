/*
 * Provides the English and Chinese wording for choosing a date, a time or a colour, as one
 * constant object of text pairs. Most of it names colours and the parts they are mixed from.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * `colorLight` and `colorDark` are patterns around another colour's name: `{0}` filled with
 * `colorBlue` gives "Light Blue" in English and "浅蓝色" in Chinese. The day steps have their 1
 * written into the text, so another step needs its own entry.
 */
export const dateAndColourPickerTexts = {
  // Date and time
  previousDayShort: { en: '-1D', zh: '-1天' },
  nextDayShort: { en: '+1D', zh: '+1天' },
  timeNow: { en: 'Now', zh: '现在' },
  hour: { en: 'Hour', zh: '时' },
  minute: { en: 'Minute', zh: '分' },

  // Colours
  color: { en: 'Color', zh: '颜色' },
  hue: { en: 'Hue', zh: '色相' },
  saturation: { en: 'Saturation', zh: '饱和度' },
  colorValue: { en: 'Brightness', zh: '明度' },
  pasteColor: { en: 'Paste color', zh: '粘贴颜色' },
  rgbLabel: { en: 'RGB', zh: 'RGB' },
  alphaLabel: { en: 'Alpha', zh: '不透明度' },
  colorRed: { en: 'Red', zh: '红色' },
  colorOrange: { en: 'Orange', zh: '橙色' },
  colorYellow: { en: 'Yellow', zh: '黄色' },
  colorGreen: { en: 'Green', zh: '绿色' },
  colorCyan: { en: 'Cyan', zh: '青色' },
  colorBlue: { en: 'Blue', zh: '蓝色' },
  colorPurple: { en: 'Purple', zh: '紫色' },
  colorPink: { en: 'Pink', zh: '粉色' },
  colorBrown: { en: 'Brown', zh: '棕色' },
  colorGrey: { en: 'Grey', zh: '灰色' },
  colorBlack: { en: 'Black', zh: '黑色' },
  colorWhite: { en: 'White', zh: '白色' },
  colorLight: { en: 'Light {0}', zh: '浅{0}' },
  colorDark: { en: 'Dark {0}', zh: '深{0}' },
  tapToSelectDoubleTapToRemove: { en: 'Tap to select\nDouble tap to remove', zh: '点击选择\n双击移除' },
} as const satisfies TextTable
