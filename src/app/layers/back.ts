import { computed } from '@preact/signals-core'
import { isLocked } from '#app/bridge/lock.ts'
import { BrowserHistory } from './browser_history.ts'
import { layers } from './layers.ts'
import { isLoading } from './loading.ts'
import { motion } from './slide.ts'
import { isField } from './text_field.ts'
import { backActions, runLatestBackAction } from './use_back_action.ts'

/** Whatever lies over the whole diary keeps it as it is. */
const isCovered = computed(() => isLoading.value || isLocked.value)

/** Back and Escape close nothing below such a cover. */
export async function goBack(): Promise<boolean> {
  return !isCovered.value && layers.maybePop()
}

/** A photo takes a moment to fly back to its place. Another press of Back meanwhile means what lies below it. */
async function goBackAgain(): Promise<boolean> {
  if (!layers.canPop) return !isCovered.value && runLatestBackAction()
  const top = layers.layers.value.at(-1)
  if (await goBack()) return true
  return top !== undefined && !layers.layers.value.includes(top) && goBackAgain()
}

/** Escape closes what lies on a page, never a page: somebody may be writing there. */
function closeByEscape(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.repeat || event.isComposing || event.defaultPrevented) return
  const view = layers.layers.value.at(-1)?.view
  if (view?.kind === 'page' || (view?.kind === 'sheet' && !view.isDismissible)) return
  void goBack()
}

/** The browser undoes whatever was written last, also in a field that a sheet covers, or beside the one that has the focus. */
function undoOnlyInSight(event: InputEvent): void {
  const { inputType, target } = event
  if (!inputType.startsWith('history') || !(target instanceof Element)) return
  const { activeElement } = document
  const isElsewhere = isField(activeElement) && !target.contains(activeElement)
  if (!isElsewhere && !target.closest('[inert]')) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** Ties the layers to the browser's Back and to the keyboard. */
export function listenForBack(): () => void {
  // The cover has an entry too: Back on the first page would leave the diary in the middle of the work.
  const depth = computed(
    () => layers.layers.value.length - 1 + backActions.value.length + (isCovered.value ? 1 : 0),
  )
  const browser = new BrowserHistory({ entries: window.history, depth, goBack: goBackAgain })
  const done = new AbortController()
  const options = { signal: done.signal, capture: true }
  const onTouch = () => {
    motion.isDoneByBrowser = false
    browser.touched()
  }
  window.addEventListener('pointerup', onTouch, options)
  window.addEventListener('keydown', ({ key }) => key === 'Escape' || onTouch(), options)
  window.addEventListener(
    'popstate',
    (event) => {
      motion.isDoneByBrowser = event.hasUAVisualTransition
      void browser.arrived()
    },
    options,
  )
  window.addEventListener('keydown', closeByEscape, { signal: done.signal })
  window.addEventListener('beforeinput', undoOnlyInSight, options)
  return () => {
    done.abort()
    browser.dispose()
  }
}
