/*
 * Tests the custom dividers through an in-process core: their order, adding, deleting, adding
 * again and the limit. The first test starts from stored JSON and finally reads the setting
 * itself, because the provider doesn't show deleted rows.
 */
import { expect, test } from 'vitest'
import { DividerTemplateModel } from '#common/records/dividers/divider_template_model.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { customDividersProvider, dividerTemplateListProvider } from './custom_dividers.ts'

const stored = (content: string, position: number, more: object = {}) => ({
  id: DividerTemplateModel.idOf(content),
  content,
  isBuiltin: false,
  position,
  createTime: 1,
  ...more,
})

test('keeps the order of stored dividers, and can add a deleted one again', async () => {
  // The positions contradict the order of the rows, so the test shows that positions decide. The
  // last row has no content.
  const rows = [stored('later', 5), stored('first', 2), stored('gone', 0, { deleted: true }), { id: 7 }]
  const { container, settings } = await startInProcessCore({
    settings: { divider_templates: JSON.stringify(rows) },
  })
  const list = container.notifier(dividerTemplateListProvider)
  const own = () => container.read(customDividersProvider).map(({ content }) => content)
  expect(own()).toEqual(['first', 'later'])

  expect(await list.addTemplate('abc')).toBe('added')
  expect(await list.addTemplate('abc')).toBe('exists')
  expect(own()).toEqual(['abc', 'first', 'later'])
  // Deletes one after the other, since each call builds its list from the state that the previous
  // one has left.
  for (const divider of container.read(customDividersProvider)) await list.deleteTemplate(divider)
  expect(own()).toEqual([])
  expect(await list.addTemplate('gone')).toBe('added')

  const kept = DividerTemplateModel.listFromString(String(settings.get('divider_templates')))
  const living = kept.filter(({ deleted }) => !deleted).map(({ content }) => content)
  // The four rows are 'gone', which is living again, and the deleted 'abc', 'first' and 'later'.
  // The old row of 'gone' has been replaced.
  expect([living, kept.length]).toEqual([['gone'], 4])
})

test('allows at most 30 dividers', async () => {
  const { container } = await startInProcessCore()
  const list = container.notifier(dividerTemplateListProvider)
  for (let count = 0; count < 30; count++) await list.addTemplate(`~${count}~`)
  expect([await list.addTemplate('new'), await list.addTemplate('~3~')]).toEqual(['full', 'exists'])
})
