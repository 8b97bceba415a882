import { effect, untracked } from '@preact/signals-core'
import type { AsyncValue } from './async_value.ts'
import type { NotifierProvider, Provider } from './provider.ts'
import { ProviderStateHolder } from './provider_state_holder.ts'
import { runCallbackSafely } from './run_callback_safely.ts'

interface ListenOptions<T> {
  /** Selects the part of the value that matters. The listener isn't called for other changes. */
  readonly select?: (value: T) => unknown
  /** Whether the listener is also called with the current value. */
  readonly immediate?: boolean
  readonly onError?: (error: unknown) => void
}

/** Creates and keeps the state holders of all providers. The app has one container. */
export class ProviderContainer {
  readonly #holders = new Map<Provider<unknown>, ProviderStateHolder<unknown>>()

  read<S>(provider: Provider<S>): S {
    return untracked(() => this.find(provider).read())
  }

  notifier<S, N>(provider: NotifierProvider<S, N>): N {
    const holder = this.find(provider)
    untracked(() => holder.prepare())
    return holder.builder as N
  }

  /** Calls `listener` when the value changes. Returns a function that ends this. */
  listen<T>(
    provider: Provider<T>,
    listener: (value: T, previous: T | undefined) => void,
    { select = (value) => value, immediate = false, onError = rethrow }: ListenOptions<T> = {},
  ): () => void {
    let last: { readonly value: T; readonly part: unknown } | undefined
    let isNotifying = immediate
    return effect(() => {
      const holder = this.find(provider)
      const previous = last
      try {
        holder.prepare()
        const value = holder.read()
        last = { value, part: select(value) }
        const hasChanged = !previous || !Object.is(previous.part, last.part)
        if (isNotifying && hasChanged) runCallbackSafely(() => listener(value, previous?.value))
      } catch (error) {
        last = undefined
        if (isNotifying) runCallbackSafely(() => onError(error))
      }
      isNotifying = true
      return holder.keep()
    })
  }

  /**
   * Resolves with the value of an asynchronous provider, or rejects with its error. If the value is loading, waits for the
   * result.
   */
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

  /**
   * Discards the state of a provider. If something watches the provider, it is built again at once, otherwise when it is read
   * next.
   */
  invalidate(provider: Provider<unknown>): void {
    this.#holders.get(provider)?.invalidate()
  }

  find<S>(provider: Provider<S>): ProviderStateHolder<S> {
    const known = this.#holders.get(provider)
    if (known) return known as ProviderStateHolder<S>
    const holder = new ProviderStateHolder(provider, provider.make(), this, provider.autoDispose)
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

function rethrow(error: unknown): void {
  throw error
}
