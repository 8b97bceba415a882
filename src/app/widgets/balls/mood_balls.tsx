import { useContext, useEffect, useRef, useState } from 'react'
import { isCovered } from '#app/layers/is_covered.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { MinPixelRatio } from '#app/widgets/pictures/use_pixel_size.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import { S } from '#common/texts/s.ts'
import { BallCanvas } from './ball_canvas.ts'
import { BallScene } from './ball_scene.ts'
import { BallWorld } from './ball_world.ts'
import { enableDragging } from './enable_dragging.ts'
import styles from './mood_balls.module.css'
import { areaOf, type Outline, type Shelf, type Spot } from './outline.ts'

interface Props {
  /** The same list as long as the balls shall stay. */
  readonly moods: readonly string[]
  /** The room that they have, in a view of that size. */
  readonly outline: (width: number, height: number) => Outline
  /** On which they come to lie, too. It is measured when they come. */
  readonly shelf?: () => Shelf | undefined
  /** Of a ball while there is room enough, in a view of that width. */
  readonly radius: (width: number) => number
  /** How large the balls of a mood are beside the largest; left out, all are alike. */
  readonly shares?: ReadonlyMap<string, number>
  /** The share of the height in which none begins to fall, so that they hide nothing there. */
  readonly above?: number
  /** Each new one drops in. */
  readonly dropped?: DroppedMood | undefined
  /** For a screen reader. */
  readonly label: string
}

interface DroppedMood {
  readonly mood: string
  /** Where it comes from, in the window. */
  readonly from: Spot
}

/** At most so much of the room is balls, else they could not move, and never rest. */
const fullest = 0.62

/** Moods that fall into their room and come to rest. A finger throws one, or presses it until it bursts. */
export function MoodBalls(props: Props) {
  const { moods, outline, shelf, radius, shares, above = 0, dropped, label } = props
  const fewestPixels = useContext(MinPixelRatio)
  const place = useRef<HTMLDivElement>(null)
  const shown = useRef<BallScene>(undefined)
  const { layer } = useLayer()
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 })
  const [isDrawn, setDrawn] = useState(false)

  useEffect(() => {
    const view = place.current as HTMLDivElement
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
    const view = place.current as HTMLDivElement
    const gone = new AbortController()
    const room = outline(width, height)
    const fits = Math.sqrt((fullest * areaOf(room)) / (Math.max(1, moods.length) * Math.PI))
    const paper = new BallCanvas(view, fewestPixels, gone.signal)
    const scene = new BallScene(view, new BallWorld(room, shelf?.()), paper, gone.signal)
    shown.current = scene
    enableDragging(view, scene, gone.signal)
    const stop = layers.layers.subscribe((open) => {
      scene.isCovered = isCovered(layer, open)
    })
    setDrawn(false)
    const shows = scene.show({
      moods,
      above,
      radius: Math.min(radius(width), fits),
      shareOf: (mood) => shares?.get(mood) ?? 1,
      addressOf: (mood) => (DiaryMood.isAssetsEmoji(mood) ? `/${mood}` : undefined),
    })
    void shows.then(() => gone.signal.aborted || setDrawn(true))
    return () => {
      stop()
      gone.abort()
    }
  }, [moods, outline, shelf, radius, shares, above, fewestPixels, width, height, layer])

  useEffect(() => {
    const view = place.current
    if (!dropped || !view || !shown.current) return
    const { left, top } = view.getBoundingClientRect()
    const [x, y] = dropped.from
    if (!shown.current.drop(dropped.mood, [x - left, y - top])) ToastHelper.showToast(S.ballOverflowHint)
  }, [dropped])

  return <div ref={place} className={styles.balls} role="img" aria-label={label} aria-busy={!isDrawn} />
}
