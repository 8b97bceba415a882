/*
 * Queues three waiters while a second layer covers the first page, then checks after each pop that
 * just the next one has opened, in the order of the calls.
 */
import { expect, test } from 'vitest'
import { type LayerView, layers } from './layers.ts'
import { untilFirstPage } from './until_first_page.ts'

const dialog = { kind: 'dialog' } as LayerView
const open = () => layers.layers.value.map(({ name }) => name)
/**
 * Outlasts the zero-delay timer that separates two turns in `untilFirstPage`.
 */
const tick = () => new Promise((resolve) => setTimeout(resolve, 5))

test('what comes by itself comes one after the other', async () => {
  void layers.push({ view: dialog, name: 'first page' })
  void layers.push({ view: dialog, name: 'writing' })
  for (const name of ['damage', 'lost choice', 'report'])
    void untilFirstPage().then(() => layers.push({ view: dialog, name }))
  for (const name of ['writing', 'damage', 'lost choice', 'report']) {
    await tick()
    expect(open()).toEqual(['first page', name])
    layers.pop()
  }
  await tick()
  expect(open()).toEqual(['first page'])
})
