import { KVHelper } from '#app/bridge/kv_helper.ts'
import { ColorHelper } from '#app/theme/color_helper.ts'
import { ColorExt } from '#common/colour/color_ext.ts'

const key = 'cacheColors'

/** A colour of each family, until somebody keeps their own. */
const defaults = [
  0xfff44336, 0xffe91e63, 0xff9c27b0, 0xff673ab7, 0xff3f51b5, 0xff2196f3, 0xff03a9f4, 0xff00bcd4, 0xff009688,
  0xff4caf50, 0xff8bc34a, 0xffcddc39, 0xffffeb3b, 0xffffc107, 0xffff9800, 0xffff5722, 0xff795548, 0xff607d8b,
]

/** The colours that the person keeps, for every picker of the diary. */
export const cacheColors = {
  read(): readonly number[] {
    const texts = KVHelper.get(key)
    const colors = Array.isArray(texts) ? texts.map(ColorHelper.stringToColor) : []
    const kept = new Set(colors.filter((color) => color !== null))
    return kept.size > 0 ? [...kept] : defaults
  },

  write(colors: readonly number[]): void {
    void KVHelper.put(key, colors.map(ColorExt.toHexString))
  },
}
