import { KVHelper } from '#app/bridge/kv_helper.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { ColorExt } from '#common/colour/color_ext.ts'

const key = 'cacheColors'

/** Colours that the colour picker offers until the user saves their own. */
const defaults = [
  0xfff44336, 0xffe91e63, 0xff9c27b0, 0xff673ab7, 0xff3f51b5, 0xff2196f3, 0xff03a9f4, 0xff00bcd4, 0xff009688,
  0xff4caf50, 0xff8bc34a, 0xffcddc39, 0xffffeb3b, 0xffffc107, 0xffff9800, 0xffff5722, 0xff795548, 0xff607d8b,
]

/** The user's saved colours, shared by all colour pickers. */
export const cacheColors = {
  read(): readonly number[] {
    const texts = KVHelper.get(key)
    const colors = Array.isArray(texts) ? texts.map(ColorHelper.stringToColor) : []
    const saved = new Set(colors.filter((color) => color !== null))
    return saved.size > 0 ? [...saved] : defaults
  },

  write(colors: readonly number[]): void {
    void KVHelper.put(key, colors.map(ColorExt.toHexString))
  },
}
