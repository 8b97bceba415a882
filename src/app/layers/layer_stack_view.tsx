import { type MouseEvent, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { DoubleTapFilter } from './double_taps.ts'
import type { ErrorView } from './error_boundary.tsx'
import { includeExitingLayers } from './include_exiting_layers.ts'
import styles from './layer_stack_view.module.css'
import { type DrawnLayer, isNonModal, layers } from './layers.ts'
import { OverlayLayer } from './overlay_layer.tsx'
import { PageLayer } from './page_layer.tsx'
import { keepFocusInField } from './text_field.ts'
import { useSignal } from './use_signal.ts'

/**
 * Renders all open pages, dialogs and sheets, one above the other. Dialogs and sheets are rendered inside the page on which
 * they were opened.
 */
export function LayerStackView({ errorView }: { readonly errorView: ErrorView }) {
  const open = useSignal(layers.layers)
  const [drawn, setDrawn] = useState(open)
  const next = includeExitingLayers(drawn, open)
  if (next !== drawn) setDrawn(next)
  const onGone = useCallback(
    (removed: DrawnLayer) => setDrawn((all) => all.filter((layer) => layer !== removed)),
    [],
  )

  const [covered, top] = open.length > 1 ? open.slice(-2) : [undefined, ...open]
  const changedAt = useRef(0)
  useLayoutEffect(() => {
    if (top) changedAt.current = performance.now()
  }, [top])
  const [doubleTapFilter] = useState(() => new DoubleTapFilter())
  useEffect(() => {
    // Listens on the window: a touch removes a page that is still moving out, and React doesn't report touches on removed
    // elements.
    const press = (event: PointerEvent) => doubleTapFilter.press(event)
    window.addEventListener('pointerdown', press, true)
    return () => window.removeEventListener('pointerdown', press, true)
  }, [doubleTapFilter])
  const ignoreSecondTap = (event: MouseEvent) => {
    const { nativeEvent } = event
    const isForPageBelow =
      top?.view.kind === 'dialog' && doubleTapFilter.isForPageBelow(nativeEvent, changedAt.current)
    if (!isForPageBelow && !doubleTapFilter.isSecondTap(nativeEvent, changedAt.current)) return
    event.stopPropagation()
    event.preventDefault()
  }

  /** Holding a finger on a photo is a gesture of the app. The browser's menu for pictures must not open. */
  const preventPictureMenu = ({ nativeEvent, target }: MouseEvent) => {
    const isFinger = nativeEvent instanceof PointerEvent && nativeEvent.pointerType === 'touch'
    if (isFinger && target instanceof Element && target.closest('img, video, a')) nativeEvent.preventDefault()
  }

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
      onClickCapture={ignoreSecondTap}
      onContextMenuCapture={preventPictureMenu}
    >
      {groupByPage(next).map(([page, overlays]) => (
        <PageLayer key={page.id} {...stateOf(page)}>
          {overlays.map((overlay) => (
            <OverlayLayer key={overlay.id} {...stateOf(overlay)} />
          ))}
        </PageLayer>
      ))}
    </div>
  )
}

function groupByPage(drawn: readonly DrawnLayer[]): [page: DrawnLayer, overlays: DrawnLayer[]][] {
  const all: [DrawnLayer, DrawnLayer[]][] = []
  for (const layer of drawn) {
    const last = all.at(-1)
    if (layer.view.kind === 'page' || !last) all.push([layer, []])
    else last[1].push(layer)
  }
  return all
}
