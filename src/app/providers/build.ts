import { type Signal, signal } from '@preact/signals-core'
import type { Holder } from './holder.ts'
import type { Provider } from './provider.ts'
import type { ProviderContainer } from './provider_container.ts'
import { runIsolated } from './run_isolated.ts'

/** What builds and methods reach the other holders by. */
export type Ref = Pick<
  Build<unknown>,
  'watch' | 'read' | 'notifier' | 'ready' | 'listen' | 'invalidate' | 'onDispose'
>

/** What a holder is made from. It answers what is known as soon as the build has begun. */
export interface Builder<S> {
  beginBuild(build: Build<S>): S
}

/** The holders that are being built at this moment, the outermost first. */
export const activeBuilds: Holder<unknown>[] = []

/** One run of a holder's build: what came of it, and what is to be done when it is over. */
export class Build<S> {
  readonly holder: Holder<S>
  /** The state before this build. */
  readonly before: S | undefined
  readonly watched = new Set<Holder<unknown>>()
  /** Whether the result is still to come. */
  isLoading = false
  readonly #answer: Signal<{ readonly state: S } | { readonly error: unknown }>
  readonly #afterChange: boolean
  readonly #tasks: (() => void)[] = []
  #overruled = false
  #over = false

  constructor(holder: Holder<S>, last: Build<S> | undefined, afterChange: boolean) {
    this.holder = holder
    this.before = last?.shown
    this.#afterChange = afterChange
    activeBuilds.push(holder)
    try {
      this.#answer = signal({ state: holder.builder.beginBuild(this) })
    } catch (error) {
      this.#answer = signal({ error })
    } finally {
      activeBuilds.pop()
    }
  }

  get state(): S {
    const answer = this.#answer.value
    if ('error' in answer) throw answer.error
    return answer.state
  }

  get shown(): S | undefined {
    const answer = this.#answer.peek()
    return 'state' in answer ? answer.state : undefined
  }

  /**
   * A method writes. While the build is loading, the write has the last word: what is on its way was read before it
   * and would take it back. Only after a dependency's change the result wins: until it comes, the value in sight is
   * the answer to the old question, and the write belongs to that.
   */
  write(next: S): void {
    this.#overruled = !this.#afterChange
    this.#answer.value = { state: next }
  }

  /** An asynchronous build has its result. */
  settle(result: S): void {
    this.isLoading = false
    if (!this.#over && !this.#overruled) this.#answer.value = { state: result }
  }

  end(): void {
    this.#over = true
    for (const task of this.#tasks) runIsolated(task)
  }

  /** The task runs before the next build, and when the holder is disposed. */
  onDispose(task: () => void): void {
    if (this.#over) runIsolated(task)
    else this.#tasks.push(task)
  }

  /** For builds: the value now, and a new build when it changes. */
  watch<T>(provider: Provider<T>): T {
    const { name, container } = this.holder
    const isAtWork = activeBuilds.at(-1) === this.holder
    if (this.#over || !(isAtWork || this.isLoading))
      throw new Error(`${name} can't watch ${provider.name} any more: this build of it is over`)
    const other = container.find(provider)
    if (isAtWork) {
      this.watched.add(other)
      this.onDispose(other.keep())
      return other.read()
    }
    // After an await the signals no longer know who is reading.
    other.prepare()
    const way = other.wayTo(this.holder)
    if (way) throw new Error(`Circular: ${[name, ...way].join(' → ')}`)
    this.watched.add(other)
    const again = () => this.holder.restart()
    this.onDispose(container.listen(provider, again, { onError: again }))
    return other.read()
  }

  read: ProviderContainer['read'] = (provider) => this.holder.container.read(provider)
  notifier: ProviderContainer['notifier'] = (provider) => this.holder.container.notifier(provider)
  ready: ProviderContainer['ready'] = (provider) => this.holder.container.ready(provider)
  invalidate: ProviderContainer['invalidate'] = (provider) => this.holder.container.invalidate(provider)
  /** Ends with this build. */
  listen: ProviderContainer['listen'] = (...listening) => {
    const stop = this.holder.container.listen(...listening)
    this.onDispose(stop)
    return stop
  }
}
