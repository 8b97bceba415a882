export interface VomoColor {
  /** As the colour is called in Chinese; it has no other name. */
  readonly name: string
  readonly color: number
}

const preset = (name: string, color: number): VomoColor => ({ name, color })

const presets = {
  orange: preset('橙', 0xffff5e03),
  liuHuaHong: preset('榴花红', 0xfff34718),
  pink: preset('浪漫粉', 0xfff50057),
  foShouHuang: preset('佛手黄', 0xfffbb957),
  zhuLv: preset('竹绿', 0xff1ba784),
  maoLv: preset('毛绿', 0xff66c18c),
  jingLan: preset('睛蓝', 0xff5698c3),
  bluePurple: preset('蓝紫', 0xff6c63ff),
  yingCaoZi: preset('樱草紫', 0xffc06f98),
  jinZi: preset('槿紫', 0xff806d9e),
  jieGengZi: preset('桔梗紫', 0xff813c85),
}

export const VomoColor = {
  ...presets,
  colors: Object.values(presets),
  /** For pictures that are shared. */
  shareColors: Object.values(presets).filter((color) => color !== presets.maoLv),
}
