import { computed } from '@preact/signals-core'
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BrowserHistory } from './browser_history.ts'
import { LayerStack } from './layer_stack.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const journeyTime = 20

/** Chromium's history: journeys take their time, and Back passes over what was left without a touch. */
class FakeBrowser {
  entries = [{ state: null as unknown, passedOver: false }]
  index = 0
  touched = false
  left = false
  onArrival = () => {}
  #heading = 0
  #journey: ReturnType<typeof setTimeout> | undefined

  get state(): unknown {
    return this.entries[this.index]?.state
  }

  pushState(state: unknown): void {
    if (!this.touched) for (const entry of this.entries.slice(0, this.index + 1)) entry.passedOver = true
    this.entries = [...this.entries.slice(0, this.index + 1), { state, passedOver: false }]
    this.index = this.#heading = this.index + 1
  }

  go(steps: number): void {
    if (this.entries[this.#heading + steps]) this.#travel(this.#heading + steps)
  }

  back(): void {
    const target = this.entries.findLastIndex(({ passedOver }, index) => index < this.#heading && !passedOver)
    this.touched = false
    if (target < 0) this.left = true
    else this.#travel(target)
  }

  forward(): void {
    if (!this.entries[this.#heading + 1]) return
    this.touched = false
    this.#travel(this.#heading + 1)
  }

  /** A second journey takes the place of one under way. */
  #travel(target: number): void {
    this.#heading = target
    clearTimeout(this.#journey)
    this.#journey = setTimeout(() => {
      if (this.index === target) return
      this.index = target
      this.onArrival()
    }, journeyTime)
  }
}

/** The first page has one entry, and the layers on it have a spare one below them. */
const placeOf = (depth: number) => depth && depth + 1

function startDiary(browser = new FakeBrowser()) {
  const stack = new LayerStack<string>()
  void stack.push({ view: 'home' })
  const depth = computed(() => stack.layers.value.length - 1)
  const history = new BrowserHistory({ entries: browser, depth, goBack: () => stack.maybePop() })
  browser.onArrival = () => void history.arrived()
  return {
    browser,
    stack,
    depth,
    touch() {
      browser.touched = true
      history.touched()
    },
    open(view: string) {
      void stack.push({ view })
    },
    rest: () => vi.advanceTimersByTimeAsync(2000),
  }
}

test('whatever opens, closes and travels at once, in the end each layer has its entry and Back closes one', async () => {
  const step = fc.oneof(
    { weight: 4, arbitrary: fc.constant('open' as const) },
    { weight: 3, arbitrary: fc.constantFrom('close' as const, 'back' as const) },
    { weight: 1, arbitrary: fc.constant('forward' as const) },
  )
  const pause = fc.constantFrom(0, 1, 5, journeyTime, journeyTime * 3)
  await fc.assert(
    fc.asyncProperty(fc.array(fc.tuple(step, pause), { maxLength: 30 }), async (steps) => {
      const { browser, stack, depth, touch, open, rest } = startDiary()
      for (const [action, milliseconds] of steps) {
        if (action === 'open') {
          touch()
          open('layer')
        }
        if (action === 'close') stack.pop()
        if (action === 'forward') {
          await rest()
          browser.forward()
          await rest()
        }
        if (action === 'back') {
          await rest()
          const before = depth.value
          if (before === 0) continue
          browser.back()
          await vi.advanceTimersByTimeAsync(journeyTime)
          expect(depth.value).toBe(before - 1)
        }
        await vi.advanceTimersByTimeAsync(milliseconds)
      }
      touch()
      await rest()
      expect(browser.left).toBe(false)
      expect(browser.index).toBe(placeOf(depth.value))
    }),
  )
})

test('Back while a closed layer still gives back its entry closes the next one', async () => {
  const { browser, stack, depth, touch, open, rest } = startDiary()
  touch()
  for (const view of ['page', 'sheet', 'dialog']) open(view)
  await rest()
  stack.pop()
  await vi.advanceTimersByTimeAsync(1)
  browser.back()
  await rest()
  expect(depth.value).toBe(1)
  expect(browser.index).toBe(placeOf(1))
})

test('a journey that Forward crosses is taken up again at the next touch', async () => {
  const { browser, stack, touch, open, rest } = startDiary()
  touch()
  open('page')
  await rest()
  stack.pop()
  await vi.advanceTimersByTimeAsync(1)
  browser.forward()
  await rest()
  touch()
  await rest()
  expect(browser.index).toBe(0)
})

test('a layer that refuses Back keeps its entry, and so does the question that it opens', async () => {
  const { browser, stack, depth, touch, open, rest } = startDiary()
  touch()
  open('editor')
  await rest()
  const asks = vi.fn(() => {
    open('question')
    return false
  })
  stack.layers.value.at(-1)?.guards.add(asks)

  browser.back()
  await rest()
  expect(stack.layers.value.map(({ view }) => view)).toEqual(['home', 'editor', 'question'])
  browser.back()
  await rest()
  expect(stack.layers.value.map(({ view }) => view)).toEqual(['home', 'editor'])
  expect(browser.left).toBe(false)
  expect(asks).toHaveBeenCalledTimes(1)
  expect(depth.value).toBe(1)
})

test('a reload shows the first page on the first entry', async () => {
  const { browser, touch, open, rest } = startDiary()
  touch()
  for (const view of ['page', 'sheet', 'dialog']) open(view)
  await rest()
  const after = startDiary(browser)
  await after.rest()
  expect(browser.index).toBe(0)
  after.touch()
  after.open('page')
  await after.rest()
  expect(browser.index).toBe(placeOf(1))
})

test('a hasty second Back stays in the diary, also while the editor still saves; a later one leaves', async () => {
  for (const saving of [0, 800]) {
    const { browser, stack, depth, touch, open, rest } = startDiary()
    touch()
    open('editor')
    await rest()
    stack.layers.value.at(-1)?.guards.add(async () => {
      await new Promise((isSaved) => setTimeout(isSaved, saving))
      return true
    })
    browser.back()
    await vi.advanceTimersByTimeAsync(150)
    browser.back()
    await rest()
    expect([depth.value, browser.left, browser.index]).toEqual([0, false, 0])
    browser.back()
    expect(browser.left).toBe(true)
  }
})
