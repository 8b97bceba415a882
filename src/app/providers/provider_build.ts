import { type Signal, signal } from '@preact/signals-core'
import type { Provider } from './provider.ts'
import type { ProviderContainer } from './provider_container.ts'
import type { ProviderStateHolder } from './provider_state_holder.ts'
import { runCallbackSafely } from './run_callback_safely.ts'

/** Access to other providers for builds and for the methods of notifiers. */
export type Ref = Pick<
  ProviderBuild<unknown>,
  'watch' | 'read' | 'notifier' | 'ready' | 'listen' | 'invalidate' | 'onDispose'
>

/**
 * Computes the state of a holder. An asynchronous builder returns the loading state and reports its result to `build` later.
 */
export interface ProviderBuilder<S> {
  beginBuild(build: ProviderBuild<S>): S
}

/** Holders that are being built right now, the outermost first. */
export const activeBuilds: ProviderStateHolder<unknown>[] = []

/** One run of a holder's build: its result, the holders that it watches, and its clean-up tasks. */
export class ProviderBuild<S> {
  readonly holder: ProviderStateHolder<S>
  /** State of the holder before this build. */
  readonly before: S | undefined
  readonly watched = new Set<ProviderStateHolder<unknown>>()
  /** Whether an asynchronous build hasn't finished yet. */
  isLoading = false
  readonly #result: Signal<{ readonly state: S } | { readonly error: unknown }>
  readonly #afterChange: boolean
  readonly #tasks: (() => void)[] = []
  #ignoresResult = false
  #isOver = false

  constructor(holder: ProviderStateHolder<S>, last: ProviderBuild<S> | undefined, afterChange: boolean) {
    this.holder = holder
    this.before = last?.shown
    this.#afterChange = afterChange
    activeBuilds.push(holder)
    try {
      this.#result = signal({ state: holder.builder.beginBuild(this) })
    } catch (error) {
      this.#result = signal({ error })
    } finally {
      activeBuilds.pop()
    }
  }

  get state(): S {
    const result = this.#result.value
    if ('error' in result) throw result.error
    return result.state
  }

  get shown(): S | undefined {
    const result = this.#result.peek()
    return 'state' in result ? result.state : undefined
  }

  /**
   * Sets the state from a method. If the build is still loading, its result is ignored, because it was read before this write
   * and would undo it. It is different if the build has started because a dependency has changed: the write then refers to the
   * outdated value that is still shown, so the result of the build replaces it.
   */
  write(next: S): void {
    this.#ignoresResult = !this.#afterChange
    this.#result.value = { state: next }
  }

  /** Sets the result of an asynchronous build. */
  settle(result: S): void {
    this.isLoading = false
    if (!this.#isOver && !this.#ignoresResult) this.#result.value = { state: result }
  }

  end(): void {
    this.#isOver = true
    for (const task of this.#tasks) runCallbackSafely(task)
  }

  /** Runs `task` before the next build, or when the holder is disposed. */
  onDispose(task: () => void): void {
    if (this.#isOver) runCallbackSafely(task)
    else this.#tasks.push(task)
  }

  /**
   * Returns the current value of another provider, and builds this holder again when that value changes. Only builds may call
   * this.
   */
  watch<T>(provider: Provider<T>): T {
    const { name, container } = this.holder
    const isSynchronous = activeBuilds.at(-1) === this.holder
    if (this.#isOver || !(isSynchronous || this.isLoading))
      throw new Error(`${name} can't watch ${provider.name} any more: this build of it is over`)
    const other = container.find(provider)
    if (isSynchronous) {
      this.watched.add(other)
      this.onDispose(other.keep())
      return other.read()
    }
    // After an `await`, signals don't notice any more who reads them, so this build needs its own listener.
    other.prepare()
    const path = other.pathTo(this.holder)
    if (path) throw new Error(`Circular: ${[name, ...path].join(' → ')}`)
    this.watched.add(other)
    const rebuild = () => this.holder.restart()
    this.onDispose(container.listen(provider, rebuild, { onError: rebuild }))
    return other.read()
  }

  read: ProviderContainer['read'] = (provider) => this.holder.container.read(provider)
  notifier: ProviderContainer['notifier'] = (provider) => this.holder.container.notifier(provider)
  ready: ProviderContainer['ready'] = (provider) => this.holder.container.ready(provider)
  invalidate: ProviderContainer['invalidate'] = (provider) => this.holder.container.invalidate(provider)
  /**
   * Calls a listener when another provider changes. The listener is removed before the next build, or when the holder is
   * disposed.
   */
  listen: ProviderContainer['listen'] = (...listening) => {
    const stop = this.holder.container.listen(...listening)
    this.onDispose(stop)
    return stop
  }
}
