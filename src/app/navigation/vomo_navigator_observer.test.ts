/*
 * Runs a LayerStack through four pushes and two pops and checks both outputs of the observer: the
 * texts it reports and its list of open pages. Nothing is awaited, so both must be up to date as
 * soon as push or pop returns.
 */
import { expect, test } from 'vitest'
import { LayerStack } from '#app/layers/layer_stack.ts'
import { VomoNavigatorObserver } from './vomo_navigator_observer.ts'

test('reports each opened or closed layer together with the one below it', () => {
  const stack = new LayerStack<string>()
  const reports: string[] = []
  const observer = new VomoNavigatorObserver(stack.layers, (screen) => reports.push(screen))
  void stack.push({ view: 'home', name: '/' })
  void stack.push({ view: 'templates', name: '/TemplatePage' })
  void stack.push({ view: 'template', name: '/TemplatePage' })
  void stack.push({ view: 'sheet' })
  // The nameless sheet is an empty text here, while the reports below call it null.
  expect(observer.pages).toEqual(['/', '/TemplatePage', '/TemplatePage', ''])
  stack.pop()
  stack.pop()
  expect(observer.pages).toEqual(['/', '/TemplatePage'])
  expect(reports).toEqual([
    'push / from null',
    'push /TemplatePage from /',
    'push /TemplatePage from /TemplatePage',
    'push null from /TemplatePage',
    'pop null to /TemplatePage',
    'pop /TemplatePage to /TemplatePage',
  ])
})
