/*
 * Runs `BrowserHistory` with a `LayerStack` against a simulated browser, in fake time. `startApp`
 * connects the three: the stack's depth drives the history, and each arrival in the browser is
 * reported like a `popstate` event, which may close layers. The tests open and close layers,
 * navigate, let time pass and compare the browser's index with the one that fits the depth. They
 * call `touch` before opening a layer, since entries are only added after a gesture.
 */
import { computed } from '@preact/signals-core'
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BrowserHistory } from './browser_history.ts'
import { LayerStack } from './layer_stack.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const navigationTime = 20

/** Simulates Chromium's history: navigating takes time, and Back skips entries that were added without a user gesture. */
class FakeBrowser {
  entries = [{ state: null as unknown, isSkipped: false }]
  index = 0
  hasUserGesture = false
  hasLeft = false
  onArrival = () => {}
  /**
   * Equals `index` at rest. During a navigation it is already the destination, and further steps
   * count from there.
   */
  #targetIndex = 0
  #timer: ReturnType<typeof setTimeout> | undefined

  get state(): unknown {
    return this.entries[this.index]?.state
  }

  pushState(state: unknown): void {
    // Without a gesture, a push from index 0 marks entry 0 as skipped. Back from index 1 then
    // finds no target and leaves the app.
    if (!this.hasUserGesture)
      for (const entry of this.entries.slice(0, this.index + 1)) entry.isSkipped = true
    this.entries = [...this.entries.slice(0, this.index + 1), { state, isSkipped: false }]
    this.index = this.#targetIndex = this.index + 1
  }

  go(steps: number): void {
    if (this.entries[this.#targetIndex + steps]) this.#navigate(this.#targetIndex + steps)
  }

  back(): void {
    const target = this.entries.findLastIndex(
      ({ isSkipped }, index) => index < this.#targetIndex && !isSkipped,
    )
    this.hasUserGesture = false
    if (target < 0) this.hasLeft = true
    else this.#navigate(target)
  }

  forward(): void {
    if (!this.entries[this.#targetIndex + 1]) return
    this.hasUserGesture = false
    this.#navigate(this.#targetIndex + 1)
  }

  /** As in Chromium, a new navigation in the history replaces one that is still running. */
  #navigate(target: number): void {
    this.#targetIndex = target
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => {
      // A navigation that ends where the browser already is reports nothing, so `BrowserHistory`
      // has to get by without an event.
      if (this.index === target) return
      this.index = target
      this.onArrival()
    }, navigationTime)
  }
}

/**
 * Index of the history entry where the browser should be while `depth` pages or dialogs are open above the first page. A spare
 * entry lies below theirs.
 */
const expectedIndex = (depth: number) => depth && depth + 1

/**
 * Passing a used browser simulates a reload: its entries and index stay, but the stack starts
 * again with only the first page.
 */
function startApp(browser = new FakeBrowser()) {
  const stack = new LayerStack<string>()
  void stack.push({ view: 'home' })
  const depth = computed(() => stack.layers.value.length - 1)
  const history = new BrowserHistory({ entries: browser, depth, goBack: () => stack.maybePop() })
  browser.onArrival = () => void history.onPopState()
  return {
    browser,
    stack,
    depth,
    touch() {
      browser.hasUserGesture = true
      history.onUserGesture()
    },
    open(view: string) {
      void stack.push({ view })
    },
    // Longer than the 1000 ms that `BrowserHistory` waits for a lost navigation and the 500 ms
    // that it keeps the spare entry.
    settle: () => vi.advanceTimersByTimeAsync(2000),
  }
}

test('after any sequence of opening, closing and navigating, each layer has an entry and Back closes one', async () => {
  const step = fc.oneof(
    { weight: 4, arbitrary: fc.constant('open' as const) },
    { weight: 3, arbitrary: fc.constantFrom('close' as const, 'back' as const) },
    { weight: 1, arbitrary: fc.constant('forward' as const) },
  )
  // Pauses of 0, 1 and 5 ms let the next step begin while a navigation of 20 ms is still running;
  // 60 ms let it finish.
  const pause = fc.constantFrom(0, 1, 5, navigationTime, navigationTime * 3)
  await fc.assert(
    fc.asyncProperty(fc.array(fc.tuple(step, pause), { maxLength: 30 }), async (steps) => {
      const { browser, stack, depth, touch, open, settle } = startApp()
      for (const [action, milliseconds] of steps) {
        if (action === 'open') {
          touch()
          open('layer')
        }
        if (action === 'close') stack.pop()
        if (action === 'forward') {
          await settle()
          browser.forward()
          await settle()
        }
        if (action === 'back') {
          await settle()
          const before = depth.value
          // With only the first page open, Back would rightly leave the app.
          if (before === 0) continue
          browser.back()
          await vi.advanceTimersByTimeAsync(navigationTime)
          expect(depth.value).toBe(before - 1)
        }
        await vi.advanceTimersByTimeAsync(milliseconds)
      }
      // Entries may still be missing after the last Back or Forward, because these reset the
      // gesture.
      touch()
      await settle()
      expect(browser.hasLeft).toBe(false)
      expect(browser.index).toBe(expectedIndex(depth.value))
    }),
  )
})

test('Back closes the next layer while the entry of the closed one is still being removed', async () => {
  const { browser, stack, depth, touch, open, settle } = startApp()
  touch()
  for (const view of ['page', 'sheet', 'dialog']) open(view)
  await settle()
  stack.pop()
  await vi.advanceTimersByTimeAsync(1)
  // The browser is on its way from index 4 to 3, so Back leads to 2. Only the step from 3 to 2
  // counts as the user's and closes the sheet.
  browser.back()
  await settle()
  expect(depth.value).toBe(1)
  expect(browser.index).toBe(expectedIndex(1))
})

test('a navigation that Forward interrupts is repeated at the next touch', async () => {
  const { browser, stack, touch, open, settle } = startApp()
  touch()
  open('page')
  await settle()
  stack.pop()
  await vi.advanceTimersByTimeAsync(1)
  // Forward returns to index 2 before the step to 1 has arrived, so no event is reported.
  browser.forward()
  await settle()
  // The wait for the lost step is over by now, so this touch starts a new one, from 2 straight to
  // 0.
  touch()
  await settle()
  expect(browser.index).toBe(0)
})

test('a layer that refuses Back keeps its entry, and so does the question that it opens', async () => {
  const { browser, stack, depth, touch, open, settle } = startApp()
  touch()
  open('editor')
  await settle()
  const guard = vi.fn(() => {
    open('question')
    return false
  })
  stack.layers.value.at(-1)?.guards.add(guard)

  browser.back()
  await settle()
  expect(stack.layers.value.map(({ view }) => view)).toEqual(['home', 'editor', 'question'])
  // The question shares entry 2 with the editor, as there was no touch since the first Back. This
  // Back closes the question, so the guard isn't asked again.
  browser.back()
  await settle()
  expect(stack.layers.value.map(({ view }) => view)).toEqual(['home', 'editor'])
  expect(browser.hasLeft).toBe(false)
  expect(guard).toHaveBeenCalledTimes(1)
  expect(depth.value).toBe(1)
})

test('after a reload the first page is at the first entry', async () => {
  const { browser, touch, open, settle } = startApp()
  touch()
  for (const view of ['page', 'sheet', 'dialog']) open(view)
  await settle()
  const after = startApp(browser)
  await after.settle()
  expect(browser.index).toBe(0)
  after.touch()
  // The old entries up to index 4 still exist, so the browser goes forward to 2 instead of adding
  // any.
  after.open('page')
  await after.settle()
  expect(browser.index).toBe(expectedIndex(1))
})

test('a quick second Back does not leave the app, also while the editor still saves; a later one does', async () => {
  for (const saving of [0, 800]) {
    const { browser, stack, depth, touch, open, settle } = startApp()
    touch()
    open('editor')
    await settle()
    stack.layers.value.at(-1)?.guards.add(async () => {
      await new Promise((isSaved) => setTimeout(isSaved, saving))
      return true
    })
    browser.back()
    // After 150 ms the first Back has arrived at the spare entry, 1, and the 500 ms for a double
    // press aren't over. With 800 ms of saving, the editor is still open.
    await vi.advanceTimersByTimeAsync(150)
    browser.back()
    await settle()
    expect([depth.value, browser.hasLeft, browser.index]).toEqual([0, false, 0])
    browser.back()
    expect(browser.hasLeft).toBe(true)
  }
})
