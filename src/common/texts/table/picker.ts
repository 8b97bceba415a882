import type { TextTable } from '#common/texts/text_table.ts'

/** Choosing a day, a time, a colour, an image or a folder. */
export const pickerTexts = {
  // Date and time
  previousDayShort: { en: '-1D', zh: '-1天' },
  nextDayShort: { en: '+1D', zh: '+1天' },
  timeNow: { en: 'Now', zh: '现在' },
  hour: { en: 'Hour', zh: '时' },
  minute: { en: 'Minute', zh: '分' },

  // Colour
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

  // Where an image comes from
  pickFromAlbum: { en: 'Choose from album', zh: '从相册选择' },
  inputLink: { en: 'Enter link', zh: '输入链接' },
  doNotUseImage: { en: 'Do not use image', zh: '不使用图片' },
  inputImageLink: { en: 'Please enter image link', zh: '请输入图片链接' },
  inputCorrectImageLink: { en: 'Please enter a valid image link', zh: '请输入有效的图片链接' },
  chooseThisFolder: { en: 'Choose this folder', zh: '选择此文件夹' },
  folderAbove: { en: 'Up one folder', zh: '上一级文件夹' },
  folderClosed: { en: 'The system does not allow access to this folder', zh: '系统不允许打开此文件夹' },
  noFoldersHere: { en: 'No folders here', zh: '这里没有文件夹' },
} as const satisfies TextTable
