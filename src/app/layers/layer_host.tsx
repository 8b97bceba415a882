/*
 * Keeps a list of drawn layers beside the list of open ones, so that a closed layer stays rendered
 * until it calls `onGone`. Each render merges both lists, groups the result by page and gives
 * every layer its state. Clicks, mouse presses and context menus pass through capture handlers on
 * the host element before they reach a layer.
 */
import { type MouseEvent, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { ErrorView } from './error_boundary.tsx'
import styles from './layer_host.module.css'
import { type DrawnLayer, isNonModal, layers } from './layers.ts'
import { OverlayLayer } from './overlay_layer.tsx'
import { PageLayer } from './page_layer.tsx'
import { DoubleTapFilter } from './taps.ts'
import { keepFocusInField } from './text_field.ts'
import { useSignal } from './use_signal.ts'
import { withClosingLayers } from './with_closing_layers.ts'

/** Draws all open layers above one another. Each page carries the dialogs and sheets that were opened on it. */
export function LayerHost({ errorView }: { readonly errorView: ErrorView }) {
  const open = useSignal(layers.layers)
  const [drawn, setDrawn] = useState(open)
  const next = withClosingLayers(drawn, open)
  // Sets state during rendering, so React renders again at once. The merge must return `drawn`
  // itself when nothing changed, or this would never end.
  if (next !== drawn) setDrawn(next)
  const onGone = useCallback(
    (gone: DrawnLayer) => setDrawn((all) => all.filter((layer) => layer !== gone)),
    [],
  )

  // With layers a, b, c open, `covered` is b and `top` is c. With a single layer, `covered` is
  // undefined.
  const [covered, top] = open.length > 1 ? open.slice(-2) : [undefined, ...open]
  const changed = useRef(0)
  // A layout effect runs before the browser paints, so the time is set before the user sees the
  // new top layer. It also runs when closing a layer uncovers the one below.
  useLayoutEffect(() => {
    if (top) changed.current = performance.now()
  }, [top])
  const [secondTaps] = useState(() => new DoubleTapFilter())
  useEffect(() => {
    // A page that still slides away is gone at a touch, and React tells nobody of a touch on what is gone.
    const press = (event: PointerEvent) => secondTaps.press(event)
    window.addEventListener('pointerdown', press, true)
    return () => window.removeEventListener('pointerdown', press, true)
  }, [secondTaps])
  const ignoreIdleTap = (event: MouseEvent) => {
    const { nativeEvent } = event
    const isSurprised = top?.view.kind === 'dialog' && secondTaps.isForPageBelow(nativeEvent, changed.current)
    if (!isSurprised && !secondTaps.isIdle(nativeEvent, changed.current)) return
    // In the capture phase this keeps the click from every handler inside the layers, and
    // `preventDefault` stops links and checkboxes.
    event.stopPropagation()
    event.preventDefault()
  }

  /** A finger that rests on a photo means the diary, and not what the browser can do with pictures. */
  const refuseMenu = ({ nativeEvent, target }: MouseEvent) => {
    const isFinger = nativeEvent instanceof PointerEvent && nativeEvent.pointerType === 'touch'
    if (isFinger && target instanceof Element && target.closest('img, video, a')) nativeEvent.preventDefault()
  }

  // Below a non-modal top layer, the layer directly under it counts as top too, so two layers can
  // have `isTop`.
  const stateOf = (layer: DrawnLayer) => ({
    layer,
    onGone,
    errorView,
    isFirst: layer === open[0],
    isTop: layer === top || (layer === covered && top !== undefined && isNonModal(top.view)),
    isLeaving: !open.includes(layer),
  })
  return (
    <div
      className={styles.host}
      onMouseDownCapture={({ nativeEvent }) => keepFocusInField(nativeEvent)}
      onClickCapture={ignoreIdleTap}
      onContextMenuCapture={refuseMenu}
    >
      {scenes(next).map(([page, overlays]) => (
        <PageLayer key={page.id} {...stateOf(page)}>
          {overlays.map((overlay) => (
            <OverlayLayer key={overlay.id} {...stateOf(overlay)} />
          ))}
        </PageLayer>
      ))}
    </div>
  )
}

function scenes(drawn: readonly DrawnLayer[]): [page: DrawnLayer, overlays: DrawnLayer[]][] {
  const all: [DrawnLayer, DrawnLayer[]][] = []
  for (const layer of drawn) {
    const last = all.at(-1)
    // Page, dialog, page, sheet gives two groups of two. An overlay with no page before it starts
    // its own group.
    if (layer.view.kind === 'page' || !last) all.push([layer, []])
    else last[1].push(layer)
  }
  return all
}
