import type { ReactElement } from 'react'
import type { DrawInGesture } from './draw_in_gesture.ts'
import { type Layer, LayerStack } from './layer_stack.ts'

interface PageView {
  readonly kind: 'page'
  readonly content: ReactElement
  /**
   * A page that fades in lets the page below shine through. `own` lies clear above that page, and what it shows comes and
   * goes by itself.
   */
  readonly transition: 'slide' | 'fade' | 'own'
}

interface DialogView {
  readonly kind: 'dialog'
  readonly content: ReactElement
  readonly hideBarrier: boolean
  /** Whether a tap beside it closes it. */
  readonly isDismissible: boolean
}

export interface SheetView {
  readonly kind: 'sheet'
  readonly content: ReactElement
  readonly barrierColor: string | undefined
  readonly enableDrag: boolean
  readonly isDismissible: boolean
  /** Keeps a place of its own for the handle above the content. */
  readonly showDragHandle: boolean
  /** The share of the screen that the sheet takes; left out, it is as high as its content. */
  readonly height: number | undefined
  readonly surfaceColor: boolean
}

/** Comes down from the upper edge. */
interface TopView {
  readonly kind: 'top'
  readonly content: ReactElement
  /**
   * It ends before the keyboard begins, and like a bubble it takes the keyboard from nobody, unless it has a field to
   * begin with. Its content fills it and scrolls in itself.
   */
  readonly isHalf: boolean
}

/** Lies behind a side of the page. */
interface DrawerView {
  readonly kind: 'drawer'
  readonly content: ReactElement
  readonly side: 'left' | 'right'
  /** The finger that draws it in; left out, it comes by itself. */
  readonly hand: DrawInGesture | undefined
}

/** A bubble that hangs on a button. Typing goes on: the page keeps the focus, and the phone its keyboard. */
interface AttachedView {
  readonly kind: 'attached'
  readonly content: ReactElement
  readonly anchor: HTMLElement
}

/** Stands at the lower edge of a page that goes on above it, for what can be done with things chosen there. */
interface BarView {
  readonly kind: 'bar'
  readonly content: ReactElement
}

export type LayerView = PageView | DialogView | SheetView | TopView | DrawerView | AttachedView | BarView
/** Writing and choosing below it go on. */
export const isNonModal = (view: LayerView): boolean =>
  view.kind === 'attached' || view.kind === 'bar' || (view.kind === 'top' && view.isHalf)

export type DrawnLayer = Layer<LayerView>

/** All that lies open in this diary. */
export const layers = new LayerStack<LayerView>()
