import { computed } from '@preact/signals-core'
import { isLocked } from '#app/bridge/lock.ts'
import { BrowserHistory, tabHistory } from './browser_history.ts'
import { layers } from './layers.ts'
import { pageAnimation } from './slide.ts'
import { isInField } from './text_field.ts'
import { homeBackActions, runLatestHomeBackAction } from './use_back_on_home_page.ts'
import { isLoadingCoverShown } from './with_loading_cover.ts'

/** Whether the loading cover or the lock screen lies over everything. */
const isCovered = computed(() => isLoadingCoverShown.value || isLocked.value)

/**
 * Closes the top page or dialog unless one of its guards refuses. Does nothing while the loading cover or the lock screen is
 * shown.
 */
export async function goBack(): Promise<boolean> {
  return !isCovered.value && layers.maybePop()
}

/**
 * Handles the browser's Back button. A photo closes only after it has moved back to its place, which takes a moment. If the
 * user presses Back again meanwhile, the page below the photo closes too.
 */
async function handleBrowserBack(): Promise<boolean> {
  if (!layers.canPop) return !isCovered.value && runLatestHomeBackAction()
  const top = layers.layers.value.at(-1)
  if (await goBack()) return true
  return top !== undefined && !layers.layers.value.includes(top) && handleBrowserBack()
}

/** Escape closes dialogs, sheets and menus but never a page, where the user may be writing. */
function closeOnEscape(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.repeat || event.isComposing || event.defaultPrevented) return
  const view = layers.layers.value.at(-1)?.view
  if (view?.kind === 'page' || (view?.kind === 'sheet' && !view.isDismissible)) return
  void goBack()
}

/**
 * Prevents undo in a field that is covered or isn't the focused one. Browsers undo the latest change in any field of the page.
 */
function preventHiddenUndo(event: InputEvent): void {
  const { inputType, target } = event
  if (!inputType.startsWith('history') || !(target instanceof Element)) return
  const { activeElement } = document
  const isElsewhere = isInField(activeElement) && !target.contains(activeElement)
  if (!isElsewhere && !target.closest('[inert]')) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** Lets the browser's Back button and the Escape key close pages and dialogs. Returns a function that ends this. */
export function listenForBack(): () => void {
  // The loading cover and the lock screen need a history entry too. Without it, Back on the first page would leave the app.
  const depth = computed(
    () => layers.layers.value.length - 1 + homeBackActions.value.length + (isCovered.value ? 1 : 0),
  )
  const browser = new BrowserHistory({ entries: tabHistory, depth, goBack: handleBrowserBack })
  const abortController = new AbortController()
  const options = { signal: abortController.signal, capture: true }
  const onTouch = () => {
    pageAnimation.isDoneByBrowser = false
    browser.onUserGesture()
  }
  window.addEventListener('pointerup', onTouch, options)
  window.addEventListener('keydown', ({ key }) => key === 'Escape' || onTouch(), options)
  window.addEventListener(
    'popstate',
    (event) => {
      pageAnimation.isDoneByBrowser = event.hasUAVisualTransition
      void browser.onPopState()
    },
    options,
  )
  window.addEventListener('keydown', closeOnEscape, { signal: abortController.signal })
  window.addEventListener('beforeinput', preventHiddenUndo, options)
  return () => {
    abortController.abort()
    browser.dispose()
  }
}
