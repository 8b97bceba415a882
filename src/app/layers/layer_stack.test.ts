/*
 * Tests the stack with plain strings as views, without rendering anything. Most tests start with a
 * home page at the bottom, open layers above it, close them in different ways, and then compare
 * the promise from `push` or the views that are still open.
 */
import { expect, test, vi } from 'vitest'
import { LayerStack } from './layer_stack.ts'

function stackWithHome() {
  const stack = new LayerStack<string>()
  // This promise stays pending, because the first page never closes.
  void stack.push({ view: 'home', name: '/' })
  return stack
}

const openViews = (stack: LayerStack<string>) => stack.layers.value.map(({ view }) => view)

test('each way of closing resolves `push` with its result, once', async () => {
  const stack = stackWithHome()
  // A result of `false` must arrive as `false`; only a missing result becomes null.
  const ways: [close: () => unknown, answer: unknown][] = [
    [() => stack.pop(7), 7],
    [() => stack.pop(false), false],
    [() => stack.pop(), null],
    [() => stack.maybePop('text'), 'text'],
    [() => stack.maybePop(), null],
    [() => stack.dismiss('/tagSelector', ['a']), ['a']],
    [() => stack.dismiss('/tagSelector'), null],
  ]
  for (const [close, answer] of ways) {
    const answered = vi.fn()
    const result = stack.push({ view: 'layer', tag: '/tagSelector' }).then(answered)
    await close()
    await result
    // The layer has already left the stack, so no layer has this tag and the call does nothing.
    stack.dismiss('/tagSelector', 'too late')
    expect(answered.mock.calls).toEqual([[answer]])
  }
})

test('the first page never closes', async () => {
  const stack = stackWithHome()
  stack.pop()
  expect(await stack.maybePop()).toBe(false)
  expect(openViews(stack)).toEqual(['home'])
})

test('a layer is closed by its tag from below the others', async () => {
  const stack = stackWithHome()
  const selector = stack.push({ view: 'selector', tag: '/tagSelector' })
  void stack.push({ view: 'sheet' })
  stack.dismiss('/tagSelector', 'chosen')
  expect(await selector).toBe('chosen')
  expect(openViews(stack)).toEqual(['home', 'sheet'])
})

test('a guard keeps its layer open until it agrees, is asked once at a time, and never prevents `pop`', async () => {
  const stack = stackWithHome()
  void stack.push({ view: 'editor' })
  let answer: (agrees: boolean) => void = () => {}
  const guard = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)))
  stack.layers.value.at(-1)?.guards.add(guard)

  // The guard runs synchronously within the first call, so `answer` is already set on the next
  // line. The second call gets the promise that is still pending.
  const twice = [stack.maybePop(), stack.maybePop()]
  answer(false)
  expect(await Promise.all(twice)).toEqual([false, false])
  expect(guard).toHaveBeenCalledTimes(1)

  // The shared promise was dropped once it settled, so this call asks the guard anew.
  const again = stack.maybePop()
  answer(true)
  expect(await again).toBe(true)

  void stack.push({ view: 'recorder' })
  stack.layers.value.at(-1)?.guards.add(() => false)
  // `pop` skips the guards, so even one that always refuses can't keep the recorder open.
  stack.pop()
  expect(openViews(stack)).toEqual(['home'])
})

test('a late result closes its own layer or none', async () => {
  const stack = stackWithHome()
  const answer = stack.push({ view: 'sheet' })
  const sheet = stack.layers.value.at(-1) as (typeof stack.layers.value)[number]
  void stack.push({ view: 'preview' })
  stack.close(sheet, 'late')
  // The first result has won: the sheet is no longer in the list, so this call changes nothing.
  stack.close(sheet, 'later')
  expect(await answer).toBe('late')
  expect(openViews(stack)).toEqual(['home', 'preview'])
})
