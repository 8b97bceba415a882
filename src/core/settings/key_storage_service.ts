import type { KeyValueStore } from './key_value_store.ts'

/** Settings that several features share, each under its own name and type. */
export class KeyStorageServiceImpl {
  readonly #store: KeyValueStore

  constructor(store: KeyValueStore) {
    this.#store = store
  }

  set needUpdateDb(value: boolean) {
    this.#store.put('needUpdateDb', value)
  }
}
