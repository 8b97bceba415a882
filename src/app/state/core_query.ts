import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import type { Table } from '#common/tables/table.ts'
import { refreshOnChange } from './refresh_on_change.ts'

/** What the core answers to one question, asked again whenever a table that the answer rests on has changed. */
export class CoreQuery<T> extends AsyncNotifier<T> {
  readonly #tables: readonly Table[]
  readonly #ask: () => Promise<T>

  constructor(tables: readonly Table[], ask: () => Promise<T>) {
    super()
    this.#tables = tables
    this.#ask = ask
  }

  build(): Promise<T> {
    refreshOnChange(this.ref, this.#tables, () => this.refresh())
    return this.#ask()
  }

  async refresh(): Promise<void> {
    try {
      this.state = AsyncValue.value(await this.#ask())
    } catch (error) {
      this.state = AsyncValue.error(error, this.state.value)
    }
  }
}

/** `const tagsProvider = coreAnswer('tagsProvider', [diaryTag], () => core.diaryTagDao.getUnDeletedTags())` */
export function coreQuery<T>(name: string, tables: readonly Table[], ask: () => Promise<T>) {
  return asyncNotifierProvider(name, () => new CoreQuery(tables, ask), { autoDispose: true })
}
