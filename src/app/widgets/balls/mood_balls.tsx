import { useEffect, useRef, useState } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import { BallScene } from './ball_scene.ts'
import { BallWorld } from './ball_world.ts'
import styles from './mood_balls.module.css'
import { areaOf, type Outline, type Shelf } from './outline.ts'
import { takeBalls } from './take_balls.ts'

interface Props {
  /** The same list as long as the balls shall stay. */
  readonly moods: readonly string[]
  /** The room that they have, in a view of that size. */
  readonly outline: (width: number, height: number) => Outline
  readonly shelf?: Shelf
  /** Of a ball while there is room enough, in a view of that width. */
  readonly radius: (width: number) => number
  /** What becomes a picture has more pixels than the screen. */
  readonly fewestPixels?: number
  /** For a screen reader. */
  readonly label: string
}

/** At most so much of the room is balls, else they could not move, and never rest. */
const fullest = 0.62

/** Moods that fall into their room and come to rest. A finger throws one, or presses it until it bursts. */
export function MoodBalls({ moods, outline, shelf, radius, fewestPixels, label }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const { layer } = useLayer()
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 })

  useEffect(() => {
    const view = canvas.current as HTMLCanvasElement
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = view
      setSize((known) => (known.width === width && known.height === height ? known : { width, height }))
    }
    const watch = new ResizeObserver(measure)
    watch.observe(view)
    return () => watch.disconnect()
  }, [])

  useEffect(() => {
    if (width === 0 || height === 0) return
    const view = canvas.current as HTMLCanvasElement
    const gone = new AbortController()
    const room = outline(width, height)
    const fits = Math.sqrt((fullest * areaOf(room)) / (Math.max(1, moods.length) * Math.PI))
    const scene = new BallScene(view, new BallWorld(room, shelf), gone.signal, fewestPixels)
    takeBalls(view, scene, gone.signal)
    const stop = layers.layers.subscribe((open) => {
      const above = open.slice(open.indexOf(layer) + 1)
      scene.isCovered = above.some((other) => other.view.kind === 'page')
    })
    void scene.show({
      moods,
      radius: Math.min(radius(width), fits),
      addressOf: (mood) => (DiaryMood.isAssetsEmoji(mood) ? `/${mood}` : undefined),
    })
    return () => {
      stop()
      gone.abort()
    }
  }, [moods, outline, shelf, radius, fewestPixels, width, height, layer])

  return <canvas ref={canvas} className={styles.balls} role="img" aria-label={label} />
}
