import { computed, type ReadonlySignal, signal, untracked } from '@preact/signals-core'
import { activeBuilds, Build, type Builder } from './build.ts'
import type { Provider } from './provider.ts'
import type { ProviderContainer } from './provider_container.ts'

/** The life of one provider in one container. */
export class Holder<S> {
  readonly provider: Provider<S>
  readonly builder: Builder<S>
  readonly container: ProviderContainer
  readonly #autoDispose: boolean
  readonly #restarts = signal(0)
  #last: Build<S> | undefined
  #invalid = true
  #users = 0
  #isDisposed = false

  /** Builds when somebody asks, and again when something that the build watched has changed. */
  readonly #build: ReadonlySignal<Build<S>> = computed(() => {
    this.#restarts.value
    this.#last?.end()
    this.#last = new Build(this, this.#last, !this.#invalid)
    this.#invalid = false
    return this.#last
  })

  readonly #state = computed(() => this.#build.value.state)

  constructor(
    provider: Provider<S>,
    builder: Builder<S>,
    container: ProviderContainer,
    autoDispose: boolean,
  ) {
    this.provider = provider
    this.builder = builder
    this.container = container
    this.#autoDispose = autoDispose
    this.#disposeIfUnwatched()
  }

  get name(): string {
    return this.provider.name
  }

  /** Whoever reads this in a build or an effect runs again when it changes. */
  read(): S {
    this.#refuseCircle()
    return this.#state.value
  }

  /** Builds if need be. An effect that asks for it runs again after every build, whatever the value. */
  prepare(): void {
    this.#refuseCircle()
    this.#build.value
  }

  #refuseCircle(): void {
    const start = activeBuilds.indexOf(this)
    if (start < 0) return
    const names = [...activeBuilds.slice(start), this].map(({ name }) => name)
    throw new Error(`Circular: ${names.join(' → ')}`)
  }

  /** The names from here to a holder that this one depends on. */
  wayTo(other: Holder<unknown>, passed = new Set<Holder<unknown>>()): string[] | undefined {
    if (this === other) return [this.name]
    passed.add(this)
    for (const next of this.#last?.watched ?? []) {
      const way = passed.has(next) ? undefined : next.wayTo(other, passed)
      if (way) return [this.name, ...way]
    }
    return undefined
  }

  /** For the notifier. A method that was under way when the holder was disposed still finds the last state. */
  get state(): S {
    return untracked(() => (this.#isDisposed && this.#last ? this.#last.state : this.read()))
  }

  write(next: S): void {
    this.#refuseInBuild()
    // The page that showed it is gone, so nobody misses what a late method has to say.
    if (!this.#isDisposed) this.#build.peek().write(next)
  }

  invalidate(): void {
    this.#refuseInBuild()
    this.#invalid = true
    this.restart()
  }

  #refuseInBuild(): void {
    const building = activeBuilds.at(-1)
    if (building)
      throw new Error(`${building.name} changes ${this.name} in its build: only methods may do that`)
  }

  restart(): void {
    this.#restarts.value++
  }

  /** Keeps it alive until the answer is called. */
  keep(): () => void {
    this.#users++
    return () => {
      this.#users--
      this.#disposeIfUnwatched()
    }
  }

  /** A tick later: a change of pages takes leave of a holder just before it comes back to it. */
  #disposeIfUnwatched(): void {
    if (this.#users > 0 || !this.#autoDispose) return
    setTimeout(() => {
      if (this.#users === 0) this.dispose()
    })
  }

  dispose(): void {
    if (this.#isDisposed) return
    this.#isDisposed = true
    this.#last?.end()
    this.container.forget(this.provider)
  }
}
