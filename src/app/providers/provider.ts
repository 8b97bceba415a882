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
 * - `provider` only computes, mostly from other holders. `scopedValue` is what a list tells each of its cells.
 * - `asyncNotifierProvider` is for what the core must be asked for. To add to such a value, a method first awaits
 *   `this.ref.ready(…)`: what it writes during the loading stands in place of the result.
 * - `family` gives one holder for each argument, such as an entry's id.
 *
 * A build reads others by `this.ref.watch(…)` and runs again when they change; what methods wrote before is gone then.
 * Methods use `read` and `notifier`. A build changes no holder. With `{ autoDispose: true }` a holder goes when nobody
 * watches it any more, otherwise it stays as long as its container.
 *
 * In a scope, whatever watches a replaced value has a holder of its own, and all else is shared with the surroundings.
 * So watch such a value first, not behind a condition: before that, nobody knows that the holder belongs to the scope.
 */
import type { AsyncValue } from './async_value.ts'
import type { Builder, Ref } from './build.ts'
import type { AsyncNotifier, Notifier } from './notifier.ts'

interface Options {
  readonly autoDispose?: boolean
}

/** What the builds of a provider have watched so far, in any container. The members of a family share theirs. */
export interface Links extends Set<Links> {}

/** The name and the recipe of a holder. The holders themselves live in containers. */
export class Provider<S> {
  readonly name: string
  readonly make: () => Builder<S>
  readonly autoDispose: boolean
  links: Links = new Set()

  constructor(name: string, make: () => Builder<S>, { autoDispose = false }: Options = {}) {
    this.name = name
    this.make = make
    this.autoDispose = autoDispose
  }
}

/** What a container has in place of a provider's own: another notifier, or else just a value. */
export interface Override {
  readonly provider: Provider<unknown>
  readonly make?: () => Builder<unknown>
  readonly value?: unknown
}

class ValueProvider<T> extends Provider<T> {
  overrideWith(value: T): Override {
    return { provider: this, value }
  }
}

export class NotifierProvider<S, N> extends Provider<S> {
  overrideWith(make: () => N & Builder<S>): Override {
    return { provider: this, make }
  }
}

export function provider<T>(name: string, compute: (ref: Ref) => T, options?: Options) {
  return new ValueProvider<T>(name, () => ({ beginBuild: compute }), options)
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

export function scopedValue<T>(name: string) {
  return provider<T>(name, () => {
    throw new Error(`${name} has a value only in a scope that gives one`)
  })
}

/** The arguments are plain values; those with the same JSON are the same. */
export function family<A extends readonly unknown[], P extends Provider<unknown>>(make: (...args: A) => P) {
  const members = new Map<string, P>()
  const links: Links = new Set()
  return (...args: A): P => {
    const key = JSON.stringify(args)
    const member = members.get(key) ?? make(...args)
    member.links = links
    members.set(key, member)
    return member
  }
}
