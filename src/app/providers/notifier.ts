import { AsyncValue } from './async_value.ts'
import type { Build, Builder, Ref } from './build.ts'

abstract class StateNotifier<S> implements Builder<S> {
  protected latestBuild!: Build<S>

  abstract beginBuild(build: Build<S>): S

  protected get ref(): Ref {
    return this.latestBuild
  }

  protected get state(): S {
    return this.latestBuild.holder.state
  }

  protected set state(next: S) {
    this.latestBuild.holder.write(next)
  }
}

/** One value that is there at once, and the methods that change it. */
export abstract class Notifier<T> extends StateNotifier<T> {
  abstract build(): T

  beginBuild(build: Build<T>): T {
    this.latestBuild = build
    return this.build()
  }
}

/** One value that has to be waited for, and the methods that change it. */
export abstract class AsyncNotifier<T> extends StateNotifier<AsyncValue<T>> {
  abstract build(): Promise<T>

  beginBuild(build: Build<AsyncValue<T>>): AsyncValue<T> {
    this.latestBuild = build
    build.isLoading = true
    const before = build.before?.value
    const result = (async () => this.build())()
    result.then(
      (value) => build.settle(AsyncValue.value(value)),
      (error) => build.settle(AsyncValue.error(error, before), error),
    )
    return AsyncValue.loading(before)
  }
}
