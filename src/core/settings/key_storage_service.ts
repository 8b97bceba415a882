import { ColorExt } from '#common/colour/color_ext.ts'
import { StringColorExtension } from '#common/colour/string_color_extension.ts'
import type { KeyValueStore } from './key_value_store.ts'

/** Settings that several features share, each under its own name and type. */
export class KeyStorageServiceImpl {
  readonly #store: KeyValueStore

  constructor(store: KeyValueStore) {
    this.#store = store
  }

  /** The custom colours used last, as ARGB numbers. */
  get cacheColors(): readonly number[] {
    const texts = this.#store.get('cacheColors')
    return Array.isArray(texts) ? texts.map(StringColorExtension.toColor) : []
  }

  set cacheColors(colours: readonly number[]) {
    this.#store.put('cacheColors', colours.map(ColorExt.toHexString))
  }

  set needUpdateDb(value: boolean) {
    this.#store.put('needUpdateDb', value)
  }
}
