import { effect, untracked } from '@preact/signals-core'
import type { AsyncValue } from './async_value.ts'
import { Holder } from './holder.ts'
import type { NotifierProvider, Provider } from './provider.ts'
import { runIsolated } from './run_isolated.ts'

interface Listening<T> {
  /** The part that matters: the listener hears of no other changes. */
  readonly select?: (value: T) => unknown
  /** Whether the listener hears of the present value too. */
  readonly immediate?: boolean
  readonly onError?: (error: unknown) => void
}

/** Where holders live. The diary has one. */
export class ProviderContainer {
  readonly #holders = new Map<Provider<unknown>, Holder<unknown>>()

  read<S>(provider: Provider<S>): S {
    return untracked(() => this.find(provider).read())
  }

  notifier<S, N>(provider: NotifierProvider<S, N>): N {
    const holder = this.find(provider)
    untracked(() => holder.prepare())
    return holder.builder as N
  }

  /** Answers how to stop. */
  listen<T>(
    provider: Provider<T>,
    listener: (value: T, previous: T | undefined) => void,
    { select = (value) => value, immediate = false, onError = raise }: Listening<T> = {},
  ): () => void {
    let last: { readonly value: T; readonly part: unknown } | undefined
    let speaks = immediate
    return effect(() => {
      const holder = this.find(provider)
      const previous = last
      try {
        holder.prepare()
        const value = holder.read()
        last = { value, part: select(value) }
        const isNews = !previous || !Object.is(previous.part, last.part)
        if (speaks && isNews) runIsolated(() => listener(value, previous?.value))
      } catch (error) {
        last = undefined
        if (speaks) runIsolated(() => onError(error))
      }
      speaks = true
      return holder.keep()
    })
  }

  /** The first value or error of an asynchronous holder, or the next one while it loads again. */
  async ready<T>(provider: Provider<AsyncValue<T>>): Promise<T> {
    let stop = () => {}
    try {
      return await new Promise<T>((resolve, reject) => {
        const settle = (state: AsyncValue<T>) => {
          if (state.status === 'value') resolve(state.value)
          else if (state.status === 'error') reject(state.error)
        }
        stop = this.listen(provider, settle, { immediate: true, onError: reject })
      })
    } finally {
      stop()
    }
  }

  /** Builds again: at once if somebody watches, otherwise for the next who asks. */
  invalidate(provider: Provider<unknown>): void {
    this.#holders.get(provider)?.invalidate()
  }

  find<S>(provider: Provider<S>): Holder<S> {
    const known = this.#holders.get(provider)
    if (known) return known as Holder<S>
    const holder = new Holder(provider, provider.make(), this, provider.autoDispose)
    this.#holders.set(provider, holder)
    return holder
  }

  dispose(): void {
    for (const holder of this.#holders.values()) holder.dispose()
  }

  forget(provider: Provider<unknown>): void {
    this.#holders.delete(provider)
  }
}

function raise(error: unknown): void {
  throw error
}
