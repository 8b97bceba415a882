import { expect, onTestFinished, test, vi } from 'vitest'
import { sleep } from '#common/time/sleep.ts'
import { AsyncValue } from './async_value.ts'
import { AsyncNotifier, Notifier } from './notifier.ts'
import { asyncNotifierProvider, family, notifierProvider, provider } from './provider.ts'
import type { Ref } from './provider_build.ts'
import { ProviderContainer } from './provider_container.ts'

class Value<T> extends Notifier<T> {
  readonly #first: T

  constructor(first: T) {
    super()
    this.#first = first
  }

  build() {
    return this.#first
  }

  set(next: T) {
    this.state = next
  }
}
const valueProvider = <T>(name: string, first: T, options = {}) =>
  notifierProvider(name, () => new Value(first), options)

/** Records the requests to the core. Each test answers them itself. */
class Core {
  readonly asked: { question: string; answer: (value: string) => void; fail: (error: unknown) => void }[] = []

  ask(question = ''): Promise<string> {
    return new Promise((answer, fail) => this.asked.push({ question, answer, fail }))
  }
}

class Loaded extends AsyncNotifier<string> {
  readonly #load: (ref: Ref) => Promise<string>

  constructor(load: (ref: Ref) => Promise<string>) {
    super()
    this.#load = load
  }

  build() {
    return this.#load(this.ref)
  }

  set(next: string) {
    this.state = AsyncValue.value(next)
  }
}
const loadedProvider = (name: string, load: (ref: Ref) => Promise<string>) =>
  asyncNotifierProvider(name, () => new Loaded(load))

test('notifies only listeners of the changed part, and builds each derived value once', () => {
  const container = new ProviderContainer()
  const dayProvider = valueProvider('dayProvider', { year: 2024, month: 1 })
  const yearProvider = provider('yearProvider', (ref) => ref.watch(dayProvider).year)
  const monthProvider = provider('monthProvider', (ref) => ref.watch(dayProvider).month)
  const build = vi.fn((year: number, month: number) => `${year}/${month}`)
  const titleProvider = provider('titleProvider', (ref) =>
    build(ref.watch(yearProvider), ref.watch(monthProvider)),
  )
  const titles: unknown[] = []
  const years: unknown[] = []
  container.listen(titleProvider, (value, previous) => titles.push([value, previous]), { immediate: true })
  container.listen(dayProvider, ({ year }) => years.push(year), { select: (day) => day.year })

  container.notifier(dayProvider).set({ year: 2025, month: 2 })
  container.notifier(dayProvider).set({ year: 2025, month: 2 })
  container.notifier(dayProvider).set({ year: 2025, month: 3 })

  expect(titles).toEqual([
    ['2024/1', undefined],
    ['2025/2', '2024/1'],
    ['2025/3', '2025/2'],
  ])
  expect(years).toEqual([2025])
  expect(build).toHaveBeenCalledTimes(3)
})

test('shows the result of the latest build, even if an earlier one finishes later', async () => {
  for (const order of [
    [0, 1, 2],
    [2, 1, 0],
    [1, 2, 0],
    [2, 0, 1],
  ]) {
    const container = new ProviderContainer()
    const core = new Core()
    const tagProvider = valueProvider('tagProvider', 'a')
    const entriesProvider = loadedProvider('entriesProvider', (ref) => core.ask(ref.watch(tagProvider)))
    const seen: unknown[] = []
    container.listen(entriesProvider, ({ value }) => seen.push(value))
    container.notifier(tagProvider).set('b')
    container.notifier(tagProvider).set('c')
    for (const index of order) {
      core.asked[index]?.answer(`entries of ${core.asked[index]?.question}`)
      await sleep()
    }
    expect(container.read(entriesProvider)).toEqual(AsyncValue.value('entries of c'))
    expect(new Set(seen)).toEqual(new Set([undefined, 'entries of c']))
  }
})

test('keeps the previous value during a reload and after an error', async () => {
  const container = new ProviderContainer()
  const core = new Core()
  const tagsProvider = loadedProvider('tagsProvider', () => core.ask())
  const states: AsyncValue<string>[] = []
  container.listen(tagsProvider, (state) => states.push(state), { immediate: true })
  core.asked[0]?.answer('old')
  expect(await container.ready(tagsProvider)).toBe('old')
  container.invalidate(tagsProvider)
  const reload = container.ready(tagsProvider)
  const error = new Error('no disk')
  core.asked[1]?.fail(error)
  await expect(reload).rejects.toBe(error)
  container.invalidate(tagsProvider)
  core.asked[2]?.answer('new')
  expect(await container.ready(tagsProvider)).toBe('new')
  expect(states).toEqual([
    AsyncValue.loading(),
    AsyncValue.value('old'),
    AsyncValue.loading('old'),
    AsyncValue.error(error, 'old'),
    AsyncValue.loading('old'),
    AsyncValue.value('new'),
  ])
})

test('lets a build watch providers after an await, unless a newer build has replaced it', async () => {
  const container = new ProviderContainer()
  const core = new Core()
  const languageProvider = valueProvider('languageProvider', 'en')
  const cityProvider = valueProvider('cityProvider', 'Suzhou')
  const placeProvider = provider('placeProvider', (ref) => {
    if (!ref.watch(cityProvider)) throw new Error('no city')
    return `in ${ref.watch(cityProvider)}`
  })
  const refusals: unknown[] = []
  const weatherProvider = loadedProvider('weatherProvider', async (ref) => {
    const language = ref.watch(languageProvider)
    await core.ask()
    try {
      return `${language} ${ref.watch(placeProvider)}`
    } catch (error) {
      refusals.push(error)
      throw error
    }
  })
  container.listen(weatherProvider, () => {})
  container.notifier(languageProvider).set('zh')
  for (const { answer } of core.asked) answer('')
  expect(await container.ready(weatherProvider)).toBe('zh in Suzhou')
  expect(refusals).toEqual([
    new Error("weatherProvider can't watch placeProvider any more: this build of it is over"),
  ])

  container.notifier(cityProvider).set('')
  core.asked[2]?.answer('')
  await expect(container.ready(weatherProvider)).rejects.toThrow('no city')
  container.notifier(cityProvider).set('Hangzhou')
  core.asked[3]?.answer('')
  expect(await container.ready(weatherProvider)).toBe('zh in Hangzhou')
  expect(core.asked).toHaveLength(4)
})

test("keeps a method's write when an earlier load finishes, but not after a dependency has changed", async () => {
  const container = new ProviderContainer()
  const core = new Core()
  const tagProvider = valueProvider('tagProvider', 'a')
  const entriesProvider = loadedProvider('entriesProvider', (ref) => core.ask(ref.watch(tagProvider)))
  container.listen(entriesProvider, () => {})
  container.notifier(entriesProvider).set('written')
  core.asked[0]?.answer('read before')
  await sleep()
  expect(container.read(entriesProvider)).toEqual(AsyncValue.value('written'))

  container.notifier(tagProvider).set('b')
  container.notifier(entriesProvider).set('written to what a had')
  core.asked[1]?.answer('of b')
  await sleep()
  expect(container.read(entriesProvider)).toEqual(AsyncValue.value('of b'))
})

test('ignores late results and writes after a holder was disposed', async () => {
  const cleanUp = vi.fn()
  const container = new ProviderContainer()
  const core = new Core()
  const languageProvider = valueProvider('languageProvider', 'en')
  class Entry extends AsyncNotifier<string> {
    build() {
      this.ref.watch(languageProvider)
      this.ref.onDispose(cleanUp)
      return core.ask('load')
    }
    async append(more: string) {
      const saved = await core.ask(more)
      this.state = AsyncValue.value(`${this.state.value} ${saved}`)
    }
    last() {
      return this.state
    }
  }
  const entryProvider = asyncNotifierProvider('entryProvider', () => new Entry(), { autoDispose: true })
  for (const finish of ['answer', 'fail'] as const) {
    core.asked.length = 0
    cleanUp.mockClear()
    const stop = container.listen(entryProvider, () => {})
    const entry = container.notifier(entryProvider)
    const appended = entry.append('more')
    stop()
    await sleep()
    expect(cleanUp).toHaveBeenCalledOnce()
    container.notifier(languageProvider).set(finish)
    core.asked[0]?.[finish]('late')
    core.asked[1]?.answer('late')
    await appended
    await sleep()
    expect(entry.last()).toEqual(AsyncValue.loading())
    expect(core.asked).toHaveLength(2)
  }
})

test('refuses to watch a provider in a method', () => {
  class Careless extends Notifier<number> {
    build() {
      return 0
    }
    follow() {
      this.state = this.ref.watch(valueProvider('countProvider', 1))
    }
  }
  const careless = new ProviderContainer().notifier(
    notifierProvider('carelessProvider', () => new Careless()),
  )
  expect(() => careless.follow()).toThrow("carelessProvider can't watch countProvider any more")
})

test('refuses to change a holder in a build', () => {
  const container = new ProviderContainer()
  const countProvider = valueProvider('countProvider', 0)
  class Eager extends Notifier<number> {
    build() {
      this.state = 1
      return 2
    }
  }
  const cases = {
    writerProvider: provider('writerProvider', (ref) => ref.notifier(countProvider).set(1)),
    invalidatorProvider: provider('invalidatorProvider', (ref) => ref.invalidate(countProvider)),
  }
  container.read(countProvider)
  for (const [name, writer] of Object.entries(cases)) {
    expect(() => container.read(writer)).toThrow(`${name} changes countProvider in its build`)
  }
  const eagerProvider = notifierProvider('eagerProvider', () => new Eager())
  expect(() => container.read(eagerProvider)).toThrow('eagerProvider changes eagerProvider in its build')
  expect(container.read(countProvider)).toBe(0)
})

test('throws the error of a failed build until a dependency changes', () => {
  const container = new ProviderContainer()
  const sizeProvider = valueProvider('sizeProvider', -1)
  const error = new Error('too small')
  const boxProvider = provider('boxProvider', (ref) => {
    if (ref.watch(sizeProvider) < 0) throw error
    return 'box'
  })
  const roomProvider = provider('roomProvider', (ref) => `room with ${ref.watch(boxProvider)}`)
  const heard: unknown[] = []
  container.listen(roomProvider, (value) => heard.push(value), {
    immediate: true,
    onError: (e) => heard.push(e),
  })
  expect(() => container.read(roomProvider)).toThrow(error)
  container.notifier(sizeProvider).set(1)
  expect(container.read(roomProvider)).toBe('room with box')
  container.notifier(sizeProvider).set(-1)
  container.notifier(sizeProvider).set(1)
  expect(heard).toEqual([error, 'room with box', error, 'room with box'])
})

test('names the providers of a circular dependency', async () => {
  const container = new ProviderContainer()
  const henProvider = provider('henProvider', (ref): string => ref.watch(eggProvider))
  const eggProvider = provider('eggProvider', (ref): string => ref.watch(nestProvider))
  const nestProvider = provider('nestProvider', (ref): string => ref.read(henProvider))
  expect(() => container.read(henProvider)).toThrow(
    'Circular: henProvider → eggProvider → nestProvider → henProvider',
  )

  const builds = vi.fn(sleep)
  const snakeProvider = loadedProvider('snakeProvider', async (ref) => {
    await builds()
    return ref.watch(tailProvider).join()
  })
  const tailProvider = provider('tailProvider', (ref) => [`${ref.watch(snakeProvider).value}`])
  container.listen(tailProvider, () => {})
  await expect(container.ready(snakeProvider)).rejects.toThrow(
    'Circular: snakeProvider → tailProvider → snakeProvider',
  )
  expect(builds).toHaveBeenCalledTimes(1)
})

test('disposes an autoDispose holder one tick after its last listener has left', async () => {
  const container = new ProviderContainer()
  const builds = vi.fn()
  class Draft extends Notifier<string> {
    build() {
      builds()
      return ''
    }
    type(text: string) {
      this.state = text
    }
  }
  const draftProvider = notifierProvider('draftProvider', () => new Draft(), { autoDispose: true })
  const lengthProvider = provider('lengthProvider', (ref) => ref.watch(draftProvider).length, {
    autoDispose: true,
  })
  const heard: number[] = []
  const listen = () => container.listen(lengthProvider, (length) => heard.push(length))
  const leave = listen()
  await sleep()
  await sleep()
  container.notifier(draftProvider).type('Dear')
  leave()
  const leaveAgain = listen()
  await sleep()
  container.notifier(draftProvider).type('Dear me')
  expect([heard, builds.mock.calls.length]).toEqual([[4, 7], 1])

  leaveAgain()
  await sleep()
  await sleep()
  expect([container.read(lengthProvider), builds.mock.calls.length]).toEqual([0, 2])
})

test('keeps the dependencies of a permanent holder alive, and so what its methods have written', async () => {
  const container = new ProviderContainer()
  const sourceProvider = provider('sourceProvider', () => ['new each time'], { autoDispose: true })
  class Choice extends Notifier<string> {
    build() {
      return this.ref.watch(sourceProvider)[0] ?? ''
    }
    choose(text: string) {
      this.state = text
    }
  }
  const choiceProvider = notifierProvider('choiceProvider', () => new Choice())
  container.notifier(choiceProvider).choose('mine')
  await sleep()
  expect(container.read(choiceProvider)).toBe('mine')
})

test('calls the other listeners when one of them throws', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const container = new ProviderContainer()
  const countProvider = valueProvider('countProvider', 0)
  const heard: number[] = []
  const fail = () => {
    throw new Error('a view is broken')
  }
  container.listen(countProvider, (count) => heard.push(count))
  container.listen(countProvider, fail)
  container.listen(countProvider, (count) => heard.push(count))
  container.notifier(countProvider).set(1)
  expect(heard).toEqual([1, 1])
  expect(() => vi.runAllTimers()).toThrow('a view is broken')
})

test('uses one holder of a family for equal arguments', () => {
  const container = new ProviderContainer()
  const drafts = family((id: string | number, day: { month: number }) =>
    valueProvider(`drafts(${id}, ${day.month})`, ''),
  )
  container.notifier(drafts('1', { month: 2 })).set('Dear')
  expect(container.read(drafts('1', { month: 2 }))).toBe('Dear')
  expect(container.read(drafts(1, { month: 2 }))).toBe('')
  expect(container.read(drafts('1', { month: 3 }))).toBe('')
})
