import { type ReactNode, useEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { sleep } from '#common/time/sleep.ts'
import styles from './pull_to_refresh.module.css'
import { type PullEdge, trackOverscroll } from './track_overscroll.ts'

/** What happens when the user pulls a list beyond one end, and the texts that are shown meanwhile. */
export interface PullAction {
  /** Two texts: the first is shown while the list isn't pulled far enough, the second once it is. */
  readonly texts: readonly [pull: string, release: string]
  readonly run: () => unknown
}

interface Props {
  readonly above: PullAction
  /** What happens when the user pulls the list beyond its last item. Undefined: nothing. */
  readonly below?: PullAction | undefined
  /** Whether there is a picture behind the list. The text that appears during a pull then gets a background. */
  readonly isOnPicture?: boolean
  readonly children: ReactNode
}

/**
 * Distance in px that a list must be pulled to start the action. The list stays moved by this distance while the action runs.
 */
const triggerDistance = 32

/**
 * Time in ms for which the loading icon stays after the action has ended, so that the user sees it even if the action was fast.
 */
const endDelay = 100

/** Lets the user pull a list beyond its first or last item, for example to reload it or to load more. */
export function PullToRefresh({ above, below, isOnPicture = false, children }: Props) {
  const view = useRef<HTMLDivElement>(null)
  const [edge, setEdge] = useState<PullEdge>('above')
  const [state, setState] = useState<'rest' | 'drag' | 'armed' | 'work'>('rest')
  const latest = useRef({ above, below, state })
  latest.current = { above, below, state }

  useEffect(() => {
    const element = view.current
    if (!element) return
    const setPull = (distance: number) => element.style.setProperty('--pull', `${distance}px`)
    const show = (next: typeof state) => {
      latest.current.state = next
      setState(next)
    }
    return trackOverscroll(element, {
      isEnabled: (edge) => latest.current.state === 'rest' && latest.current[edge] !== undefined,
      onPull(edge, distance) {
        const next = distance < triggerDistance ? 'drag' : 'armed'
        const { state } = latest.current
        if (state !== 'rest' && state !== next) haptics.selectionClick()
        setEdge(edge)
        show(next)
        setPull(distance)
      },
      async onRelease(edge, distance) {
        if (distance >= triggerDistance) {
          show('work')
          setPull(triggerDistance)
          await latest.current[edge]?.run()
          await sleep(endDelay)
        }
        show('rest')
        setPull(0)
      },
    })
  }, [])

  const texts = (edge === 'above' ? above : below)?.texts
  const isHeld = state === 'drag' || state === 'armed'
  return (
    <div
      ref={view}
      className={styles.view}
      data-edge={edge}
      data-held={isHeld}
      data-pulled={state === 'rest' ? undefined : edge}
    >
      <div className={styles.hint} data-on-picture={isOnPicture} aria-hidden={state === 'rest'}>
        <span className={styles.icon} data-turns={state === 'work'}>
          <CalvorinView size={32} />
        </span>
        {isHeld && <span className={styles.text}>{texts?.[state === 'armed' ? 1 : 0]}</span>}
      </div>
      <div className={styles.content}>{children}</div>
    </div>
  )
}
