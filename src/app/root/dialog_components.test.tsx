import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { haptics } from '#app/layers/haptics.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { dialogComponents } from './dialog_components.tsx'

const vibrate = vi.fn()

beforeEach(() => {
  vi.stubGlobal('navigator', { vibrate })
  void layers.push({ view: { kind: 'page', content: <p>home</p>, transition: 'slide' } })
})
afterEach(() => {
  vi.unstubAllGlobals()
  haptics.enabled = true
})

test('vibrates when a page opens or closes, unless that is turned off', async () => {
  const page = <p>page</p>
  const pageName = '/page'
  const noop = () => {}
  const operations: [ticks: number, operation: () => unknown][] = [
    [1, () => NavigationHelper.navPage(page, { pageName })],
    [1, () => NavigationHelper.navTransparentPage(page, { pageName })],
    [0, () => NavigationHelper.navNoAnimPage(page)],
    [1, () => dialogComponents.showWarn({})],
    [1, () => dialogComponents.showGotWarn({})],
    [1, () => NavigationHelper.showBottomDialog(page)],
    [
      0,
      () =>
        dialogComponents.showThreeButtonsWarn({
          title: '',
          content: '',
          confirm: '',
          warn: '',
          onConfirm: noop,
          onWarn: noop,
        }),
    ],
    [0, NavigationHelper.canPop],
    [0, NavigationHelper.pop],
    [1, NavigationHelper.maybePop],
  ]
  for (const isWanted of [true, false]) {
    haptics.enabled = isWanted
    for (const [ticks, operation] of operations) {
      vibrate.mockClear()
      void operation()
      expect(vibrate, String(operation)).toHaveBeenCalledTimes(isWanted ? ticks : 0)
    }
  }
})
