import { type CSSProperties, type MouseEvent, useId, useRef } from 'react'
import { S } from '#common/texts/s.ts'
import { goBack } from './back.ts'
import type { ErrorView } from './error_boundary.tsx'
import { LayerContentBoundary } from './layer_content_boundary.tsx'
import styles from './layer_stack_view.module.css'
import { type DrawnLayer, isNonModal, layers, type PageOrOverlayView, type SheetView } from './layers.ts'
import { type AnimationTiming, catchesTaps, type MovingPart, offscreenTransform } from './slide.ts'
import { toolbarButtonAt } from './toolbar_while_menu_is_open.ts'
import { scrollableByKeys, useLayerFocus } from './use_layer_focus.ts'
import { usePopoverPosition } from './use_popover_position.ts'
import { useSheetKeyboardTransition } from './use_sheet_keyboard_transition.ts'
import { type LayerState, useDragAway, useSlide } from './use_slide.ts'

interface Motion {
  /** Returns the style of a dialog or panel while it opens or closes, for a progress from 0 (out of view) to 1 (in place). */
  readonly pose: MovingPart['pose']
  readonly arrives: AnimationTiming
  readonly leaves: AnimationTiming
  /** Direction in which a finger can drag the panel away. Undefined: it can't be dragged. */
  readonly dragDirection?: 'down' | 'up' | 'left' | 'right' | undefined
}

const defaultPace = { time: '--m-move', ease: '--ease-out' } as const

const scaleIn: Motion = {
  pose: (p) => ({ transform: `scale(${0.94 + p * 0.06})`, opacity: String(p) }),
  arrives: defaultPace,
  leaves: { time: '--m-touch', ease: '--ease-in' },
}

const slideIn = (pose: Motion['pose'], dragDirection?: Motion['dragDirection']): Motion => ({
  pose,
  arrives: { time: '--m-arrive', ease: '--ease-out' },
  leaves: { time: '--m-move', ease: '--ease-in' },
  dragDirection,
})

const motions = {
  dialog: scaleIn,
  attached: scaleIn,
  sheet: slideIn((p) => ({ transform: offscreenTransform('Y', 1 - p) }), 'down'),
  bar: slideIn((p) => ({ transform: offscreenTransform('Y', 1 - p) })),
  top: slideIn((p) => ({ transform: offscreenTransform('Y', p - 1) }), 'up'),
  left: slideIn((p) => ({ transform: offscreenTransform('X', p - 1) }), 'left'),
  right: slideIn((p) => ({ transform: offscreenTransform('X', 1 - p) }), 'right'),
}

/**
 * Renders a dialog, sheet, panel from above, drawer, popover or bar. A tap outside closes it, and most of them dim the page. A
 * bar does neither: the page stays usable.
 */
export function OverlayLayer({ errorView, ...state }: LayerState & { readonly errorView: ErrorView }) {
  const { layer, isTop, isLeaving } = state
  const { view } = layer
  const titleId = useId()
  const scrim = useRef<HTMLButtonElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const kind = kindOf(view)
  const { pose, arrives, leaves, dragDirection } = motions[kind]
  const isBar = kind === 'bar'
  const gesture = view.kind === 'drawer' ? view.gesture : undefined

  const slide = useSlide(state, {
    arrives,
    leaves,
    parts: () => {
      const parts: MovingPart[] = []
      if (scrim.current) parts.push({ element: scrim.current, pose: (p) => ({ opacity: String(p) }) })
      if (panel.current) parts.push({ element: panel.current, pose })
      return parts
    },
    moveIn:
      gesture &&
      ((slide) =>
        gesture.attach({
          slide,
          size: panel.current?.offsetWidth ?? 0,
          moveIn: () => slide.animateTo(1, defaultPace),
          moveOut: goBack,
        })),
  })
  useDragAway({
    layer,
    surface: panel,
    // An open drawer leaves a strip of the page visible. Many users begin on this strip when they drag the drawer away.
    beside: view.kind === 'drawer' ? scrim : undefined,
    slide,
    way: dragDirection,
    isEnabled: isTop && (view.kind !== 'sheet' || view.enableDrag),
    returns: defaultPace,
  })
  useSheetKeyboardTransition(panel)
  usePopoverPosition(panel, view.kind === 'attached' ? view.anchor : undefined)
  const isBesideWriting = isNonModal(view)
  useLayerFocus(panel, !isLeaving, isBesideWriting)

  const isDismissible = !('isDismissible' in view) || view.isDismissible
  return (
    <div className={styles.overlay} inert={!isTop && !isLeaving}>
      {!isBar && (
        <button
          ref={scrim}
          type="button"
          className={styles.scrim}
          data-fills-window
          inert={!isTop}
          style={{ background: scrimColorOf(view) }}
          aria-label={S.close}
          tabIndex={-1}
          // Otherwise a tap outside a sheet would take the focus from the sheet's text field, and the phone's keyboard would
          // close.
          onMouseDown={(event) => event.preventDefault()}
          onClick={(event) => isDismissible && void closeByTap(layer, event)}
        />
      )}
      <div className={styles.sheetPlace}>
        <div
          ref={panel}
          className={`${styles[kind]} ${classesOf(view)}`}
          style={view.kind === 'sheet' ? heightOf(view) : undefined}
          role="dialog"
          aria-modal={!isBar}
          aria-labelledby={titleId}
          tabIndex={-1}
          data-beside-writing={isBesideWriting || undefined}
          {...(isLeaving && catchesTaps)}
        >
          <div className={styles.body} {...scrollableByKeys} inert={!isTop}>
            <LayerContentBoundary layer={layer} titleId={titleId} errorView={errorView} />
          </div>
        </div>
      </div>
    </div>
  )
}

async function closeByTap(layer: DrawnLayer, event: MouseEvent): Promise<void> {
  const tool = layer.view.kind === 'attached' ? toolbarButtonAt(event, layer.view.anchor) : undefined
  if (!tool) return void (await goBack())
  // A tap on another button of the toolbar, for example "save", confirms the value that the open menu shows.
  layers.close(layer, layer.unconfirmedValue)
  await layer.closed
  tool.click()
}

function kindOf(view: PageOrOverlayView): keyof typeof motions {
  if (view.kind === 'drawer') return view.side
  return view.kind === 'page' ? 'dialog' : view.kind
}

function scrimColorOf(view: PageOrOverlayView): string | undefined {
  if (view.kind === 'attached' || (view.kind === 'dialog' && view.hideBarrier)) return 'transparent'
  return view.kind === 'sheet' ? view.barrierColor : undefined
}

function classesOf(view: PageOrOverlayView): string {
  if (view.kind === 'top') return (view.isHalf && styles.half) || ''
  if (view.kind !== 'sheet') return ''
  const { enableDrag, showDragHandle, surfaceColor } = view
  return [enableDrag && styles.drags, showDragHandle && styles.handle, surfaceColor && styles.surface]
    .filter(Boolean)
    .join(' ')
}

function heightOf({ height }: SheetView): CSSProperties | undefined {
  return height === undefined ? undefined : { height: `${height * 100}%` }
}
