import type { ReactElement } from 'react'
import type { DrawerOpenGesture } from './drawer_open_gesture.ts'
import { type Layer, LayerStack } from './layer_stack.ts'

interface PageView {
  readonly kind: 'page'
  readonly content: ReactElement
  /**
   * `fade`: the page below stays visible while this page fades in. `own`: the page has no background, so the page below stays
   * visible, and its content moves in and out by itself.
   */
  readonly transition: 'slide' | 'fade' | 'own'
}

interface DialogView {
  readonly kind: 'dialog'
  readonly content: ReactElement
  readonly hideBarrier: boolean
  /** Whether a tap outside closes the dialog. */
  readonly isDismissible: boolean
}

export interface SheetView {
  readonly kind: 'sheet'
  readonly content: ReactElement
  readonly barrierColor: string | undefined
  readonly enableDrag: boolean
  readonly isDismissible: boolean
  /** Whether the handle has its own space above the content. */
  readonly showDragHandle: boolean
  /** Height as a share of the screen's height. Undefined: as high as the content. */
  readonly height: number | undefined
  readonly surfaceColor: boolean
}

/** A panel that slides down from the upper edge. */
interface TopView {
  readonly kind: 'top'
  readonly content: ReactElement
  /**
   * Whether the panel ends above the keyboard. It leaves the focus in the text below, like a popover, unless it has a field that
   * takes the focus. Its content fills it and scrolls by itself.
   */
  readonly isHalf: boolean
}

/** A drawer that slides in from a side of the page. */
interface DrawerView {
  readonly kind: 'drawer'
  readonly content: ReactElement
  readonly side: 'left' | 'right'
  /** The gesture that drags the drawer in. Undefined: it slides in by itself. */
  readonly gesture: DrawerOpenGesture | undefined
}

/**
 * A popover at a button. The page keeps the focus and the phone its keyboard, so that the user can go on
 * typing.
 */
interface AttachedView {
  readonly kind: 'attached'
  readonly content: ReactElement
  readonly anchor: HTMLElement
}

/** A bar at the lower edge with actions for items that are selected on the page. The page stays usable. */
interface BarView {
  readonly kind: 'bar'
  readonly content: ReactElement
}

export type LayerView = PageView | DialogView | SheetView | TopView | DrawerView | AttachedView | BarView
/** Whether the user can go on writing or selecting in the page below. */
export const isNonModal = (view: LayerView): boolean =>
  view.kind === 'attached' || view.kind === 'bar' || (view.kind === 'top' && view.isHalf)

export type DrawnLayer = Layer<LayerView>

/** All open layers of the app. */
export const layers = new LayerStack<LayerView>()
