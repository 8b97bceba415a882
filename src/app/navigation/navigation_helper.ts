import type { ReactElement } from 'react'
import type { DrawerDrag } from '#app/layers/drawer_drag.ts'
import { haptics } from '#app/layers/haptics.ts'
import { layers, type SheetView } from '#app/layers/layers.ts'
import type { Dialogs } from './dialogs.ts'
import type { LayerResult } from './layer_result.ts'
import type { Pages } from './pages.ts'

/** The page's name is passed as a string, because the bundler shortens the names of components. */
interface PageOptions {
  readonly pageName: string
}

interface CenterDialogOptions {
  readonly haptic?: boolean
  readonly hideBarrier?: boolean
  readonly isDismissible?: boolean
  readonly pageName?: string
}

interface DrawerOptions extends PageOptions {
  readonly side: 'left' | 'right'
  readonly gesture: DrawerDrag | undefined
}

interface BottomDialogOptions extends Partial<Omit<SheetView, 'kind' | 'content' | 'height'>> {
  readonly haptic?: boolean
  readonly halfScreen?: boolean
  readonly halfScreenHeightPercent?: number
  readonly pageName?: string
}

/** Functions that open and close pages, dialogs and panels. */
const functions = {
  vibrate: (): void => haptics.selectionClick(),

  navPage<Result = never>(page: ReactElement, { pageName }: PageOptions): LayerResult<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'slide' } })
  },

  /** Opens a page that fades in. The page below stays visible through it. */
  navTransparentPage<Result = never>(page: ReactElement, { pageName }: PageOptions): LayerResult<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'fade' } })
  },

  /**
   * Opens a page without a background or animation. It is for photos that grow from their place on the page below, which stays
   * visible.
   */
  navClearPage<Result = never>(page: ReactElement, { pageName }: PageOptions): LayerResult<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'own' } })
  },

  /** Opens the video player: it fades in like `navTransparentPage`, but without a vibration. */
  navNoAnimPage<Result = never>(page: ReactElement): LayerResult<Result> {
    return layers.push({ name: 'VideoPlayerPage', view: { kind: 'page', content: page, transition: 'fade' } })
  },

  pop: (result?: unknown): void => layers.pop(result),

  /** Closes the top page or dialog as the Back button does: it may ask for confirmation, and the first page never closes. */
  maybePop(result?: unknown): void {
    haptics.selectionClick()
    void layers.maybePop(result)
  },

  canPop: (): boolean => layers.canPop,

  showCenterDialog<Result = never>(
    dialog: ReactElement,
    options: CenterDialogOptions = {},
  ): LayerResult<Result> {
    const { haptic = true, hideBarrier = false, isDismissible = true, pageName } = options
    if (haptic) haptics.selectionClick()
    return layers.push({
      name: pageName,
      view: { kind: 'dialog', content: dialog, hideBarrier, isDismissible },
    })
  },

  showBottomDialog<Result = never>(
    sheet: ReactElement,
    options: BottomDialogOptions = {},
  ): LayerResult<Result> {
    const { haptic = true, halfScreen = false, halfScreenHeightPercent = 0.7, pageName, ...look } = options
    if (haptic) haptics.selectionClick()
    return layers.push({
      name: pageName,
      view: {
        kind: 'sheet',
        content: sheet,
        barrierColor: undefined,
        enableDrag: true,
        isDismissible: true,
        showDragHandle: false,
        surfaceColor: false,
        height: halfScreen ? halfScreenHeightPercent : undefined,
        ...look,
      },
    })
  },

  /** Shows a bar at the lower edge of the page. The page stays usable. `dismissTopDialog` closes the bar by its tag. */
  showBar<Result = never>(bar: ReactElement, { tag }: { readonly tag: string }): LayerResult<Result> {
    return layers.push({ tag, view: { kind: 'bar', content: bar } })
  },

  /** Shows a panel that slides down from the top of the screen. `dismissTopDialog` closes the panel by its tag. */
  showTopDialog<Result = never>(
    panel: ReactElement,
    { tag, isHalf = false }: { readonly tag: string; readonly isHalf?: boolean },
  ): LayerResult<Result> {
    return layers.push({ tag, view: { kind: 'top', content: panel, isHalf } })
  },

  /** Shows a popover at a button or tile. `dismissTopDialog` closes the popover by its tag. */
  showAttached<Result = never>(
    anchor: HTMLElement,
    content: ReactElement,
    { tag }: { readonly tag: string },
  ): LayerResult<Result> {
    layers.dismiss(tag)
    return layers.push({ tag, view: { kind: 'attached', content, anchor } })
  },

  /** Opens a drawer at the left or right side of the page. With `gesture`, the drawer follows the finger that drags it in. */
  openDrawer<Result = never>(
    drawer: ReactElement,
    { pageName, side, gesture }: DrawerOptions,
  ): LayerResult<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'drawer', content: drawer, side, gesture } })
  },

  dismissTopDialog: (tag: string, result?: unknown): void => layers.dismiss(tag, result),
}

/**
 * Functions that open each page, dialog and sheet. This folder can't import the pages, so `DiaryRoot` adds `Dialogs` and
 * `Pages` before the first render.
 */
export const NavigationHelper = functions as typeof functions & Dialogs & Pages
