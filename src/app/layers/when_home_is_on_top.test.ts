/*
 * Checks that messages queued with `whenHomeIsOnTop` open one at a time above the first page, and
 * that a rejected one doesn't block those behind it.
 */
import { expect, test, vi } from 'vitest'
import { layers, type PageOrOverlayView } from './layers.ts'
import { whenHomeIsOnTop } from './when_home_is_on_top.ts'

const dialog = { kind: 'dialog' } as PageOrOverlayView
const open = () => layers.layers.value.map(({ name }) => name)
const tick = () => new Promise((resolve) => setTimeout(resolve, 5))

test('messages are shown one after the other, each with what follows from its result', async () => {
  void layers.push({ view: dialog, name: 'first page' })
  void layers.push({ view: dialog, name: 'writing' })
  void whenHomeIsOnTop(async () => {
    await layers.push({ view: dialog, name: 'left recording' })
    // During this pause only the first page is open. 'damage' must not use the gap, because this
    // `show` hasn't ended yet and 'its entry' still follows.
    await tick()
    void layers.push({ view: dialog, name: 'its entry' })
  })
  void whenHomeIsOnTop(() => Promise.reject(new Error('The disk is full'))).catch(() => {})
  for (const name of ['damage', 'report']) void whenHomeIsOnTop(() => layers.push({ view: dialog, name }))
  for (const name of ['writing', 'left recording', 'its entry', 'damage', 'report']) {
    await vi.waitFor(() => expect(open()).toEqual(['first page', name]))
    layers.pop()
  }
  await tick()
  expect(open()).toEqual(['first page'])
})
