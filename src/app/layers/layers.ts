import type { ReactElement } from 'react'
import type { DrawerDrag } from './drawer_drag.ts'
import { type Layer, LayerStack } from './layer_stack.ts'

interface PageView {
  readonly kind: 'page'
  readonly content: ReactElement
  /**
   * How a page appears. `fade`: it fades in, and the page below stays visible. `own`: it has no background and moves its
   * content in and out by itself, and the page below stays visible.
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
  /** Whether the sheet's drag handle has its own space above the content. */
  readonly showDragHandle: boolean
  /** Height of the sheet as a share of the screen's height. Undefined: as high as its content. */
  readonly height: number | undefined
  readonly surfaceColor: boolean
}

/** A panel that slides down from the upper edge of the screen. */
interface TopView {
  readonly kind: 'top'
  readonly content: ReactElement
  /**
   * Whether a panel at the top of the screen ends above the phone's keyboard. The focus then stays in the text below, unless
   * the panel has a field that takes it. The panel's content must scroll by itself.
   */
  readonly isHalf: boolean
}

/** A drawer that slides in from a side of the page. */
interface DrawerView {
  readonly kind: 'drawer'
  readonly content: ReactElement
  readonly side: 'left' | 'right'
  /** Gesture of the finger that drags the drawer in. Undefined: the drawer slides in by itself. */
  readonly gesture: DrawerDrag | undefined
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

/** A bar at the lower edge of the screen with actions for the selected items. The page above the bar stays usable. */
interface BarView {
  readonly kind: 'bar'
  readonly content: ReactElement
}

export type PageOrOverlayView =
  PageView | DialogView | SheetView | TopView | DrawerView | AttachedView | BarView
/** Whether the page below this menu, bar or panel stays usable, so that the user can go on writing or selecting there. */
export const isNonModal = (view: PageOrOverlayView): boolean =>
  view.kind === 'attached' || view.kind === 'bar' || (view.kind === 'top' && view.isHalf)

export type DrawnLayer = Layer<PageOrOverlayView>

/** All open pages, dialogs, sheets and menus of the app. */
export const layers = new LayerStack<PageOrOverlayView>()
