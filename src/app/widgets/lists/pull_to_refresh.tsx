import { type ReactNode, useEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import { sleep } from '#common/time/sleep.ts'
import styles from './pull_to_refresh.module.css'
import { type PullEdge, trackOverscroll } from './track_overscroll.ts'

/** What a pull beyond one end of a list does, and what it says while the finger holds it. */
export interface Pulled {
  /** Before the pull is long enough, and from then on. */
  readonly texts: readonly [pull: string, release: string]
  readonly run: () => unknown
}

interface Props {
  readonly above: Pulled
  /** Left out, a pull at the end does nothing. */
  readonly below?: Pulled | undefined
  /** Then the words bring paper of their own. */
  readonly isOnPicture?: boolean
  readonly children: ReactNode
}

/** The pull that is long enough, and how far the list waits from its place while something comes. */
const enough = 32

/** How long the sign stays when all is done, so that one sees it. */
const goodbye = 100

/** Holds a list that somebody can pull beyond its ends, to load it anew or to go on from there. */
export function PullToRefresh({ above, below, isOnPicture = false, children }: Props) {
  const view = useRef<HTMLDivElement>(null)
  const [edge, setEdge] = useState<PullEdge>('above')
  const [state, setState] = useState<'rest' | 'drag' | 'armed' | 'work'>('rest')
  const now = useRef({ above, below, state })
  now.current = { above, below, state }

  useEffect(() => {
    const element = view.current
    if (!element) return
    const stand = (distance: number) => element.style.setProperty('--pull', `${distance}px`)
    const show = (next: typeof state) => {
      now.current.state = next
      setState(next)
    }
    return trackOverscroll(element, {
      isMeant: (edge) => now.current.state === 'rest' && now.current[edge] !== undefined,
      onPull(edge, distance) {
        const next = distance < enough ? 'drag' : 'armed'
        const { state } = now.current
        if (state !== 'rest' && state !== next) haptics.selectionClick()
        setEdge(edge)
        show(next)
        stand(distance)
      },
      async onLetGo(edge, distance) {
        if (distance >= enough) {
          show('work')
          stand(enough)
          await now.current[edge]?.run()
          await sleep(goodbye)
        }
        show('rest')
        stand(0)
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
        <span className={styles.sign} data-turns={state === 'work'}>
          <CalvorinView size={32} />
        </span>
        {isHeld && <span className={styles.words}>{texts?.[state === 'armed' ? 1 : 0]}</span>}
      </div>
      <div className={styles.content}>{children}</div>
    </div>
  )
}
