/*
 * Checks the toolbar and format button orders through their providers, from stored text to state
 * and back. Each test starts its own core with the settings it needs. Changes reach the settings
 * later than the state, so tests that read them back await `flushed` first.
 */
import { expect, test } from 'vitest'
import { richTextButtonIds } from '#common/records/preferences/edit_button_config.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { buttonConfigStateProvider, visibleFunctionButtonsProvider } from './button_config_state.ts'
import { richEditorOrdersProvider } from './format_button_order.ts'

test('reads the button order of an earlier app version, and keeps a new order after a restart', async () => {
  const { container, home, settings } = await startInProcessCore({ settings: { editor_order: '5,24,0' } })
  const order = () => container.read(richEditorOrdersProvider)
  expect([order().at(0), order().at(-6), order().length]).toEqual(['bold', 'clear', 25])

  // Passing all ids makes every button count as visible, so [0, 24] moves the first of 25 buttons
  // to the very end.
  container.notifier(richEditorOrdersProvider).reorderRichEditor(richTextButtonIds, [0, 24])
  const chosen = order()
  expect(chosen.at(-1)).toBe('bold')
  await settings.flushed()
  const restarted = (await setupLocator({ home, album: '' })).get(KeyValueStore)
  // A second locator over the same home reads the order, so it can't come from the first
  // container's state. Ids are stored as their indexes in `richTextButtonIds`, joined by commas.
  expect(restarted.get('editor_order')).toBe(chosen.map((id) => richTextButtonIds.indexOf(id)).join())
})

// A readable record isn't filled up with the default buttons, an array falls back to the defaults,
// an unknown id is dropped, and a repeated one shows once.
test.each([
  ['is new', undefined, 'fontStyle tag image video audio file record mood weather location star'],
  ['was made smaller', '{"version":2,"orders":[{"id":"mood"},{"id":"tag","visible":false}]}', 'mood'],
  ['cannot be read', '[]', 'fontStyle tag image video audio file record mood weather location star'],
  ['comes from a later version', '{"orders":[{"id":"star"},{"id":"telepathy"},{"id":"star"}]}', 'star'],
])('shows the right buttons for a toolbar that %s', async (_, stored, expected) => {
  const { container } = await startInProcessCore({
    settings: stored ? { function_button_order_v2: stored } : {},
  })
  expect(container.read(visibleFunctionButtonsProvider).join(' ')).toBe(expected)
})

test('moves a button among the visible ones, and leaves hidden ones in place', async () => {
  const { container, settings } = await startInProcessCore()
  const config = container.notifier(buttonConfigStateProvider)
  config.toggleVisible('tag')
  // Index 2 is video among the three ids given. It goes first, while tag stays at index 1 and
  // livePhoto at 3.
  config.reorder(['fontStyle', 'image', 'video'], [2, 0])
  await settings.flushed()
  const orders = settings
    .record('function_button_order_v2')
    ?.orders.map(({ id, visible }) => `${id}${visible ? '' : '-'}`)
  expect(orders?.slice(0, 5)).toEqual(['video', 'tag-', 'fontStyle', 'livePhoto-', 'image'])
})
