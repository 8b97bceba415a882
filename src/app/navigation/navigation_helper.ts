import type { ReactElement } from 'react'
import type { DrawInGesture } from '#app/layers/draw_in_gesture.ts'
import { haptics } from '#app/layers/haptics.ts'
import { layers, type SheetView } from '#app/layers/layers.ts'
import type { Answer } from './answer.ts'
import type { Dialogs } from './dialogs.ts'
import type { Pages } from './pages.ts'

/** Names are written out: a bundler shortens those of the components. */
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
  readonly hand: DrawInGesture | undefined
}

interface BottomDialogOptions extends Partial<Omit<SheetView, 'kind' | 'content' | 'height'>> {
  readonly haptic?: boolean
  readonly halfScreen?: boolean
  readonly halfScreenHeightPercent?: number
  readonly pageName?: string
}

/** The ways in which anything opens and closes. */
const ways = {
  vibrate: (): void => haptics.selectionClick(),

  navPage<Result = never>(page: ReactElement, { pageName }: PageOptions): Answer<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'slide' } })
  },

  /** The page below shines through while this one fades in. */
  navTransparentPage<Result = never>(page: ReactElement, { pageName }: PageOptions): Answer<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'fade' } })
  },

  /** For pictures that open from where they stand: the page below stays in sight, and the pictures move by themselves. */
  navClearPage<Result = never>(page: ReactElement, { pageName }: PageOptions): Answer<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'own' } })
  },

  /** For the video player: like a transparent page, without the tick. */
  navNoAnimPage<Result = never>(page: ReactElement): Answer<Result> {
    return layers.push({ name: 'VideoPlayerPage', view: { kind: 'page', content: page, transition: 'fade' } })
  },

  pop: (result?: unknown): void => layers.pop(result),

  /** Leaves the uppermost page as the person would: it may ask back, and the first one stays. */
  maybePop(result?: unknown): void {
    haptics.selectionClick()
    void layers.maybePop(result)
  },

  canPop: (): boolean => layers.canPop,

  showCenterDialog<Result = never>(dialog: ReactElement, options: CenterDialogOptions = {}): Answer<Result> {
    const { haptic = true, hideBarrier = false, isDismissible = true, pageName } = options
    if (haptic) haptics.selectionClick()
    return layers.push({
      name: pageName,
      view: { kind: 'dialog', content: dialog, hideBarrier, isDismissible },
    })
  },

  showBottomDialog<Result = never>(sheet: ReactElement, options: BottomDialogOptions = {}): Answer<Result> {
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

  /** Stands below the page, which goes on; whoever knows the tag closes it. */
  showBar<Result = never>(bar: ReactElement, { tag }: { readonly tag: string }): Answer<Result> {
    return layers.push({ tag, view: { kind: 'bar', content: bar } })
  },

  /** Comes down from the upper edge; whoever knows the tag closes it. */
  showTopDialog<Result = never>(
    panel: ReactElement,
    { tag, isHalf = false }: { readonly tag: string; readonly isHalf?: boolean },
  ): Answer<Result> {
    return layers.push({ tag, view: { kind: 'top', content: panel, isHalf } })
  },

  /** Hangs on a button or a tile; whoever knows the tag closes it by `dismissTopDialog`. */
  showAttached<Result = never>(
    anchor: HTMLElement,
    content: ReactElement,
    { tag }: { readonly tag: string },
  ): Answer<Result> {
    layers.dismiss(tag)
    return layers.push({ tag, view: { kind: 'attached', content, anchor } })
  },

  /** Lies behind a side of the page. Drawn by a finger, it comes with that. */
  openDrawer<Result = never>(drawer: ReactElement, { pageName, side, hand }: DrawerOptions): Answer<Result> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'drawer', content: drawer, side, hand } })
  },

  dismissTopDialog: (tag: string, result?: unknown): void => layers.dismiss(tag, result),
}

/**
 * The way to every page, dialog and sheet. What opens by its name stands above this file, so the root hands it in
 * before anything is drawn.
 */
export const NavigationHelper = ways as typeof ways & Dialogs & Pages
