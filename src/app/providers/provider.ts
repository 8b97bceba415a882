/**
 * Providers hold the state that pages show. Each provider has a holder with one immutable value. The holder's build computes
 * the value, its methods replace it, and everything that watches it is notified:
 *
 *     class PinnedDiaries extends Notifier<readonly PinDiary[]> {
 *       build() { return readPins() }
 *       pin(diary: PinDiary) { this.state = [...this.state, diary] }
 *     }
 *     export const pinDiaryProvider = notifierProvider('pinDiaryProvider', () => new PinnedDiaries())
 *
 * - `provider` is for values that are only computed, mostly from other providers.
 * - `asyncNotifierProvider` is for values that must be loaded from the core. A method that adds to such a value first awaits
 *   `this.ref.ready(…)`, because a write during loading replaces the loaded result.
 * - `family` creates one provider for each argument, such as an entry's id.
 *
 * A build reads other providers with `this.ref.watch(…)`. When one of them changes, it runs again, and what methods have written
 * is lost. Methods use `read` and `notifier` instead. A build must not change the state of any holder. With
 * `{ autoDispose: true }` a holder is disposed when nothing watches it any more, otherwise together with its container.
 */
import type { AsyncValue } from './async_value.ts'
import type { AsyncNotifier, Notifier } from './notifier.ts'
import type { ProviderBuilder, Ref } from './provider_build.ts'

interface Options {
  readonly autoDispose?: boolean
}

/** Describes a holder: its name, and the function that creates its builder. The holders themselves are in containers. */
export class Provider<S> {
  readonly name: string
  readonly make: () => ProviderBuilder<S>
  readonly autoDispose: boolean

  constructor(name: string, make: () => ProviderBuilder<S>, { autoDispose = false }: Options = {}) {
    this.name = name
    this.make = make
    this.autoDispose = autoDispose
  }
}

export class NotifierProvider<S, N> extends Provider<S> {
  /** Type of the notifier. The field is never set and only serves type inference. */
  declare readonly notifier: N
}

export function provider<T>(name: string, compute: (ref: Ref) => T, options?: Options) {
  return new Provider<T>(name, () => ({ beginBuild: compute }), options)
}

export function notifierProvider<T, N>(name: string, make: () => N & Notifier<T>, options?: Options) {
  return new NotifierProvider<T, N>(name, make, options)
}

export function asyncNotifierProvider<T, N>(
  name: string,
  make: () => N & AsyncNotifier<T>,
  options?: Options,
) {
  return new NotifierProvider<AsyncValue<T>, N>(name, make, options)
}

/**
 * Returns a function that creates one provider for each list of arguments. The arguments must be plain values, because they are
 * compared by their JSON.
 */
export function family<A extends readonly unknown[], P extends Provider<unknown>>(make: (...args: A) => P) {
  const members = new Map<string, P>()
  return (...args: A): P => {
    const key = JSON.stringify(args)
    const member = members.get(key) ?? make(...args)
    members.set(key, member)
    return member
  }
}
