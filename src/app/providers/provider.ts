/**
 * State that pages show lives in holders. Each has one immutable value, computed by its build and replaced by its
 * methods, and whoever watches it hears of every change:
 *
 *     class PinnedDiaries extends Notifier<readonly PinDiary[]> {
 *       build() { return readPins() }
 *       pin(diary: PinDiary) { this.state = [...this.state, diary] }
 *     }
 *     export const pinDiaryProvider = notifierProvider('pinDiaryProvider', () => new PinnedDiaries())
 *
 * - `provider` only computes, mostly from other holders.
 * - `asyncNotifierProvider` is for what the core must be asked for. To add to such a value, a method first awaits
 *   `this.ref.ready(…)`: what it writes during the loading stands in place of the result.
 * - `family` gives one holder for each argument, such as an entry's id.
 *
 * A build reads others by `this.ref.watch(…)` and runs again when they change; what methods wrote before is gone then.
 * Methods use `read` and `notifier`. A build changes no holder. With `{ autoDispose: true }` a holder goes when nobody
 * watches it any more, otherwise it stays as long as its container.
 */
import type { AsyncValue } from './async_value.ts'
import type { Builder, Ref } from './build.ts'
import type { AsyncNotifier, Notifier } from './notifier.ts'

interface Options {
  readonly autoDispose?: boolean
}

/** The name and the recipe of a holder. The holders themselves live in containers. */
export class Provider<S> {
  readonly name: string
  readonly make: () => Builder<S>
  readonly autoDispose: boolean

  constructor(name: string, make: () => Builder<S>, { autoDispose = false }: Options = {}) {
    this.name = name
    this.make = make
    this.autoDispose = autoDispose
  }
}

export class NotifierProvider<S, N> extends Provider<S> {
  /** For the compiler: which notifier its holder has. */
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

/** The arguments are plain values; those with the same JSON are the same. */
export function family<A extends readonly unknown[], P extends Provider<unknown>>(make: (...args: A) => P) {
  const members = new Map<string, P>()
  return (...args: A): P => {
    const key = JSON.stringify(args)
    const member = members.get(key) ?? make(...args)
    members.set(key, member)
    return member
  }
}
