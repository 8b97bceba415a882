/*
 * Drives a real LayerStack through four pushes and two pops and compares the collected texts in
 * order. The list is checked right after the last pop, so each report has to be made
 * synchronously.
 */
import { expect, test } from 'vitest'
import { LayerStack } from '#app/layers/layer_stack.ts'
import { trackScreenForErrorReports } from './track_screen_for_error_reports.ts'

test('reports each opened or closed layer together with the one below it', () => {
  const stack = new LayerStack<string>()
  const reports: string[] = []
  trackScreenForErrorReports(stack.layers, (screen) => reports.push(screen))
  void stack.push({ view: 'home', name: '/' })
  void stack.push({ view: 'templates', name: '/TemplatePage' })
  void stack.push({ view: 'template', name: '/TemplatePage' })
  void stack.push({ view: 'sheet' })
  // Takes off the nameless sheet, then the upper of two layers that are both named /TemplatePage.
  stack.pop()
  stack.pop()
  expect(reports).toEqual([
    'push / from null',
    'push /TemplatePage from /',
    'push /TemplatePage from /TemplatePage',
    'push null from /TemplatePage',
    'pop null to /TemplatePage',
    'pop /TemplatePage to /TemplatePage',
  ])
})
