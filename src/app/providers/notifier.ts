import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import { AsyncValue } from './async_value.ts'
import type { ProviderBuild, ProviderBuilder, Ref } from './provider_build.ts'

abstract class StateNotifier<S> implements ProviderBuilder<S> {
  protected latestBuild!: ProviderBuild<S>

  abstract beginBuild(build: ProviderBuild<S>): S

  protected get ref(): Ref {
    return this.latestBuild
  }

  protected get state(): S {
    return this.latestBuild.holder.state
  }

  protected set state(next: S) {
    this.latestBuild.holder.write(next)
  }

  /** State that is known to be on the disk. Only valid while writes are in progress. */
  #written!: S
  #pendingWrites = 0

  /**
   * Shows the next state at once and writes it. If the write fails, the previous state comes back and a toast says why. Returns
   * whether the write succeeded.
   */
  protected async showAndWrite(next: S, write: () => Promise<unknown>): Promise<boolean> {
    if (this.#pendingWrites === 0) this.#written = this.state
    this.#pendingWrites++
    this.state = next
    try {
      await write()
      this.#written = next
      return true
    } catch (error) {
      // If the state has changed again meanwhile, the later change stays. It has its own write.
      if (Object.is(this.state, next)) this.state = this.#written
      ToastHelper.showToast(S.saveFailed(localizedErrorText(error)))
      return false
    } finally {
      this.#pendingWrites--
    }
  }
}

/** A value that is available at once, and the methods that change it. */
export abstract class Notifier<T> extends StateNotifier<T> {
  abstract build(): T

  beginBuild(build: ProviderBuild<T>): T {
    this.latestBuild = build
    return this.build()
  }
}

/** A value that is loaded asynchronously, and the methods that change it. */
export abstract class AsyncNotifier<T> extends StateNotifier<AsyncValue<T>> {
  abstract build(): Promise<T>

  beginBuild(build: ProviderBuild<AsyncValue<T>>): AsyncValue<T> {
    this.latestBuild = build
    build.isLoading = true
    const before = build.before?.value
    const result = (async () => this.build())()
    result.then(
      (value) => build.settle(AsyncValue.value(value)),
      (error) => build.settle(AsyncValue.error(error, before)),
    )
    return AsyncValue.loading(before)
  }
}
