import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import type { Table } from '#common/tables/table.ts'
import { refreshOnChange } from './refresh_on_change.ts'

/** A value from the core. It is loaded again whenever one of the tables has changed from which it is computed. */
export class CoreQuery<T> extends AsyncNotifier<T> {
  readonly #tables: readonly Table[]
  readonly #load: () => Promise<T>

  constructor(tables: readonly Table[], load: () => Promise<T>) {
    super()
    this.#tables = tables
    this.#load = load
  }

  build(): Promise<T> {
    refreshOnChange(this.ref, this.#tables, () => this.refresh())
    return this.#load()
  }

  async refresh(): Promise<void> {
    try {
      this.state = AsyncValue.value(await this.#load())
    } catch (error) {
      this.state = AsyncValue.error(error, this.state.value)
    }
  }
}

/**
 * Creates a provider for a value from the core. Example: `const tagsProvider = coreQuery('tagsProvider', [diaryTag], () =>
 * core.diaryTagDao.getUnDeletedTags())`
 */
export function coreQuery<T>(name: string, tables: readonly Table[], load: () => Promise<T>) {
  return asyncNotifierProvider(name, () => new CoreQuery(tables, load), { autoDispose: true })
}
