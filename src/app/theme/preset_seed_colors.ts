/*
 * Defines the preset colours as opaque ARGB numbers with a name from the app's texts. The type and
 * the constant `VomoColor` share one name, so a single import serves for both.
 */
import { S } from '#common/texts/s.ts'
import type { themeTexts } from '#common/texts/table/theme.ts'

export interface VomoColor {
  readonly name: string
  readonly color: number
}

/**
 * The getter looks the name up at each read instead of once when the module loads. Spreading a
 * preset into another object would fix the name at that moment.
 */
const preset = (key: keyof typeof themeTexts & `seed${string}`, color: number): VomoColor => ({
  get name() {
    return S[key]
  },
  color,
})

const presets = {
  orange: preset('seedOrange', 0xffff5e03),
  liuHuaHong: preset('seedPomegranate', 0xfff34718),
  pink: preset('seedPink', 0xfff50057),
  foShouHuang: preset('seedCitron', 0xfffbb957),
  zhuLv: preset('seedBamboo', 0xff1ba784),
  maoLv: preset('seedFeather', 0xff66c18c),
  jingLan: preset('seedClear', 0xff5698c3),
  bluePurple: preset('seedBluePurple', 0xff6c63ff),
  yingCaoZi: preset('seedPrimrose', 0xffc06f98),
  jinZi: preset('seedHibiscus', 0xff806d9e),
  jieGengZi: preset('seedBellflower', 0xff813c85),
}

/**
 * `colors` follows the order in which the presets are declared. `shareColors` leaves one out by
 * comparing objects, not colour values.
 */
export const VomoColor = {
  ...presets,
  colors: Object.values(presets),
  /** The colours from which the user can choose for pictures to share. */
  shareColors: Object.values(presets).filter((color) => color !== presets.maoLv),
}
