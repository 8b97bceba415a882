import { type ReactNode, useId, useRef } from 'react'
import type { ErrorView } from './error_boundary.tsx'
import { LayerContentBoundary } from './layer_content_boundary.tsx'
import styles from './layer_stack_view.module.css'
import { type MovingPart, offscreenTransform } from './slide.ts'
import { useLayerFocus } from './use_layer_focus.ts'
import { type LayerState, useDragAway, useSlide } from './use_slide.ts'

const arrives = { time: '--m-arrive', ease: '--ease-out' } as const
const leaves = { time: '--m-move', ease: '--ease-out' } as const

/** Width in px of the strip at the left edge of a page where a swipe back may begin. */
const edgeWidth = 28
/** While a page slides in, the page below moves by this share of the distance. */
const parallax = 0.25

interface Props extends LayerState {
  readonly errorView: ErrorView
  readonly children: ReactNode
}

export function PageLayer({ errorView, children, ...state }: Props) {
  const { layer, isFirst, isTop, isLeaving } = state
  const titleId = useId()
  const scene = useRef<HTMLDivElement>(null)
  const shade = useRef<HTMLDivElement>(null)
  const paper = useRef<HTMLElement>(null)
  const transition = layer.view.kind === 'page' ? layer.view.transition : 'fade'
  const isSliding = transition === 'slide'

  const slide = useSlide(state, {
    arrives,
    leaves,
    parts: () => {
      if (transition === 'own') return []
      return isSliding
        ? slidingParts(paper.current, shade.current, scene.current?.previousElementSibling)
        : fadingParts(paper.current)
    },
  })
  useDragAway({
    layer,
    surface: paper,
    slide,
    way: 'right',
    edge: edgeWidth,
    isEnabled: isSliding && isTop && !isFirst,
    returns: leaves,
  })
  useLayerFocus(paper, !isLeaving)

  return (
    <div ref={scene} className={styles.scene}>
      <div className={isSliding ? styles.sheetPlace : undefined}>
        {isSliding && <div ref={shade} className={styles.shade} />}
        <main
          ref={paper}
          className={styles.paper}
          data-clear={transition === 'own'}
          data-fills-window={!isSliding || undefined}
          tabIndex={-1}
          aria-labelledby={titleId}
          inert={!isTop}
        >
          <LayerContentBoundary layer={layer} titleId={titleId} errorView={errorView} />
        </main>
      </div>
      {children}
    </div>
  )
}

function slidingParts(
  paper: HTMLElement | null,
  shade: HTMLElement | null,
  below: Element | null | undefined,
): MovingPart[] {
  const parts: MovingPart[] = []
  if (paper) parts.push({ element: paper, pose: (p) => ({ transform: offscreenTransform('X', 1 - p) }) })
  if (shade) parts.push({ element: shade, pose: (p) => ({ opacity: String(p) }) })
  if (below instanceof HTMLElement) {
    // In a wide window the page below stays in place when a new page slides in, because it would leave the app's column.
    const isWideWindow = below.offsetWidth > (paper?.offsetWidth ?? 0)
    // The page below is hidden once the new page covers it, but keeps its scroll positions. `inherit` instead of `visible`: the
    // whole app is hidden while it is locked.
    const visibility = (p: number) => (p === 1 ? 'hidden' : 'inherit')
    parts.push({
      element: below,
      pose: (p) => ({
        transform: isWideWindow ? 'none' : offscreenTransform('X', -p * parallax),
        visibility: visibility(p),
      }),
    })
    // Elements of the page below that fill the whole window would still be visible beside the new page, so they fade out.
    for (const element of isWideWindow ? below.querySelectorAll<HTMLElement>('[data-fills-window]') : [])
      parts.push({ element, pose: (p) => ({ opacity: String(1 - p) }) })
  }
  return parts
}

function fadingParts(paper: HTMLElement | null): MovingPart[] {
  return paper ? [{ element: paper, pose: (p) => ({ opacity: String(p) }) }] : []
}
