import { batch, effect, signal, untracked } from '@preact/signals-core'
import { aside } from './aside.ts'
import type { AsyncValue } from './async_value.ts'
import { type Builder, underWay } from './build.ts'
import { Holder } from './holder.ts'
import type { NotifierProvider, Override, Provider } from './provider.ts'

/** Hears of everything that happens to the holders, by name. Their values are people's words and stay out of it. */
export interface ProviderObserver {
  added?(name: string): void
  updated?(name: string): void
  disposed?(name: string): void
  failed?(name: string, error: unknown): void
}

interface Surroundings {
  readonly overrides?: readonly Override[]
  readonly observer?: ProviderObserver
  readonly parent?: ProviderContainer
}

interface Listening<T> {
  /** The part that matters: the listener hears of no other changes. */
  readonly select?: (value: T) => unknown
  /** Whether the listener hears of the present value too. */
  readonly immediate?: boolean
  readonly onError?: (error: unknown) => void
  /** Whether it goes on when the container is disposed. */
  readonly outlives?: boolean
}

/** Where holders live. The diary has one; scopes below it replace some values for a part of a page. */
export class ProviderContainer {
  readonly observer: ProviderObserver | undefined
  readonly #parent: ProviderContainer | undefined
  readonly #replaced: Map<Provider<unknown>, Override>
  readonly #holders = new Map<Provider<unknown>, Holder<unknown>>()
  readonly #disposed = signal(false)

  constructor({ overrides = [], parent, observer = parent?.observer }: Surroundings = {}) {
    this.observer = observer
    this.#parent = parent
    this.#replaced = new Map(overrides.map((override) => [override.provider, override]))
  }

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
    { select = (value) => value, immediate = false, onError = raise, outlives = false }: Listening<T> = {},
  ): () => void {
    let last: { readonly value: T; readonly part: unknown } | undefined
    let speaks = immediate
    return effect(() => {
      if (this.#disposed.value && !outlives) return undefined
      const holder = this.find(provider)
      const previous = last
      try {
        holder.prepare()
        const value = holder.read()
        last = { value, part: select(value) }
        const isNews = !previous || !Object.is(previous.part, last.part)
        if (speaks && isNews) aside(() => listener(value, previous?.value))
      } catch (error) {
        last = undefined
        if (speaks) aside(() => onError(error))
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
        stop = this.listen(provider, settle, { immediate: true, onError: reject, outlives: true })
      })
    } finally {
      stop()
    }
  }

  /** Builds again: at once if somebody watches, otherwise for the next who asks. */
  invalidate(provider: Provider<unknown>): void {
    if (this.#parent && !this.#replaces(provider)) this.#parent.invalidate(provider)
    else this.#holders.get(provider)?.invalidate()
  }

  /** Gives new values to what this scope replaces. */
  update(overrides: readonly Override[]): void {
    batch(() => {
      for (const override of overrides) {
        const before = this.#replaced.get(override.provider)
        this.#replaced.set(override.provider, override)
        if (!Object.is(before?.value, override.value)) this.#holders.get(override.provider)?.restart()
      }
    })
  }

  /** Whoever asks here afterwards, such as a method that was under way, gets holders that last for a tick. */
  dispose(): void {
    batch(() => {
      this.#disposed.value = true
      for (const holder of this.#holders.values()) holder.dispose()
    })
  }

  /** The holder that answers here: one of this container, or the parent's. */
  find<S>(provider: Provider<S>): Holder<S> {
    underWay.at(-1)?.provider.links.add(provider.links)
    const own = this.#holders.get(provider)
    if (own) return own as Holder<S>
    if (this.#parent && !this.#replaces(provider)) {
      const shared = this.#parent.find(provider)
      untracked(() => shared.prepare())
      // Its first build has told what it watches.
      if (!this.#replaces(provider)) return shared
    }
    const builder = this.#make(provider) as Builder<S>
    const holder = new Holder(provider, builder, this, provider.autoDispose || this.#disposed.peek())
    this.#holders.set(provider, holder)
    return holder
  }

  #make(provider: Provider<unknown>): Builder<unknown> {
    const override = this.#replaced.get(provider)
    if (!override) return provider.make()
    return override.make?.() ?? { beginBuild: () => this.#replaced.get(provider)?.value }
  }

  forget(provider: Provider<unknown>): void {
    this.#holders.delete(provider)
  }

  /** Whether this scope gives a value of its own to the provider, or to anything that its builds have watched. */
  #replaces(provider: Provider<unknown>): boolean {
    const watched = new Set([provider.links])
    for (const links of watched) for (const more of links) watched.add(more)
    return [...this.#replaced.keys()].some(({ links }) => watched.has(links))
  }
}

function raise(error: unknown): void {
  throw error
}
