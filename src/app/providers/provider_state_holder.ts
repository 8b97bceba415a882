import { computed, type ReadonlySignal, signal, untracked } from '@preact/signals-core'
import type { Provider } from './provider.ts'
import { activeBuilds, ProviderBuild, type ProviderBuilder } from './provider_build.ts'
import type { ProviderContainer } from './provider_container.ts'

/** The state of one provider in one container. */
export class ProviderStateHolder<S> {
  readonly provider: Provider<S>
  readonly builder: ProviderBuilder<S>
  readonly container: ProviderContainer
  readonly #autoDispose: boolean
  readonly #restarts = signal(0)
  #lastBuild: ProviderBuild<S> | undefined
  #isInvalid = true
  #userCount = 0
  #isDisposed = false

  /** Builds the state when it is first read, and again after something that the build watches has changed. */
  readonly #build: ReadonlySignal<ProviderBuild<S>> = computed(() => {
    this.#restarts.value
    this.#lastBuild?.end()
    this.#lastBuild = new ProviderBuild(this, this.#lastBuild, !this.#isInvalid)
    this.#isInvalid = false
    return this.#lastBuild
  })

  readonly #state = computed(() => this.#build.value.state)

  constructor(
    provider: Provider<S>,
    builder: ProviderBuilder<S>,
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

  /** Returns the state. A build or an effect that calls this runs again when the state changes. */
  read(): S {
    this.#throwIfCircular()
    return this.#state.value
  }

  /** Builds the state if necessary. An effect that calls this runs again after every build, even if the state is the same. */
  prepare(): void {
    this.#throwIfCircular()
    this.#build.value
  }

  #throwIfCircular(): void {
    const start = activeBuilds.indexOf(this)
    if (start < 0) return
    const names = [...activeBuilds.slice(start), this].map(({ name }) => name)
    throw new Error(`Circular: ${names.join(' → ')}`)
  }

  /** If this provider depends on `other`, returns the names of all providers in the chain from this one to `other`. */
  pathTo(
    other: ProviderStateHolder<unknown>,
    visited = new Set<ProviderStateHolder<unknown>>(),
  ): string[] | undefined {
    if (this === other) return [this.name]
    visited.add(this)
    for (const next of this.#lastBuild?.watched ?? []) {
      const path = visited.has(next) ? undefined : next.pathTo(other, visited)
      if (path) return [this.name, ...path]
    }
    return undefined
  }

  /** State that the notifier's methods read. A method that is still running when the holder is disposed gets the last state. */
  get state(): S {
    return untracked(() => (this.#isDisposed && this.#lastBuild ? this.#lastBuild.state : this.read()))
  }

  write(next: S): void {
    this.#throwIfBuilding()
    // Nothing shows a disposed holder any more, so late writes are ignored.
    if (!this.#isDisposed) this.#build.peek().write(next)
  }

  invalidate(): void {
    this.#throwIfBuilding()
    this.#isInvalid = true
    this.restart()
  }

  #throwIfBuilding(): void {
    const building = activeBuilds.at(-1)
    if (building)
      throw new Error(`${building.name} changes ${this.name} in its build: only methods may do that`)
  }

  restart(): void {
    this.#restarts.value++
  }

  /** Keeps the holder alive until the returned function is called. */
  keep(): () => void {
    this.#userCount++
    return () => {
      this.#userCount--
      this.#disposeIfUnwatched()
    }
  }

  /**
   * Disposes the holder if nothing uses it. Waits for one tick, because a page that closes may release the holder just before
   * the next page starts to use it.
   */
  #disposeIfUnwatched(): void {
    if (this.#userCount > 0 || !this.#autoDispose) return
    setTimeout(() => {
      if (this.#userCount === 0) this.dispose()
    })
  }

  dispose(): void {
    if (this.#isDisposed) return
    this.#isDisposed = true
    this.#lastBuild?.end()
    this.container.forget(this.provider)
  }
}
