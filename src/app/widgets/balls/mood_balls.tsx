import { useContext, useEffect, useRef, useState } from 'react'
import { isCoveredByPage } from '#app/layers/is_covered_by_page.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { MinPixelRatio } from '#app/widgets/pictures/use_pixel_size.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { S } from '#common/texts/s.ts'
import { BallCanvas } from './ball_canvas.ts'
import { BallScene } from './ball_scene.ts'
import { BallWorld } from './ball_world.ts'
import { enableBallDragging } from './enable_ball_dragging.ts'
import styles from './mood_balls.module.css'
import { areaOf, type Outline, type Position, type Shelf } from './outline.ts'

interface Props {
  /** The moods, with one ball for each. A new array makes all balls fall again, so pass the same one while nothing changes. */
  readonly moods: readonly string[]
  /** Returns the outline within which the balls move, for a view of this width and height. */
  readonly outline: (width: number, height: number) => Outline
  /** Returns a shelf on which balls can come to rest, as well as on the ground. It is measured when the balls are created. */
  readonly shelf?: () => Shelf | undefined
  /** Returns the radius of a ball for a view of this width. The balls become smaller if they don't all fit. */
  readonly radius: (width: number) => number
  /** Radius of the ball of each mood as a fraction of the largest. Undefined: all balls have the same size. */
  readonly shares?: ReadonlyMap<string, number>
  /** Fraction of the view's height, from the top, in which no ball starts to fall, so that nothing there is hidden. */
  readonly above?: number
  /** The mood that the user has just added. Each new object drops one more ball, even with the same mood. */
  readonly dropped?: DroppedMood | undefined
  /** Describes the balls with moods for screen readers. */
  readonly label: string
}

interface DroppedMood {
  readonly mood: string
  /** Position in the window, in CSS pixels, from which the new ball drops. */
  readonly from: Position
}

/**
 * Largest fraction of the outline's area that the balls may fill. With more they couldn't move, and would never come to rest.
 */
const maxFill = 0.62

/** Balls with moods that fall and come to rest. The user can throw a ball, or press it until it bursts. */
export function MoodBalls(props: Props) {
  const { moods, outline, shelf, radius, shares, above = 0, dropped, label } = props
  const minPixelRatio = useContext(MinPixelRatio)
  const container = useRef<HTMLDivElement>(null)
  const sceneRef = useRef<BallScene>(undefined)
  const { layer } = useLayer()
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 })
  const [isDrawn, setDrawn] = useState(false)

  useEffect(() => {
    const view = container.current as HTMLDivElement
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
    const view = container.current as HTMLDivElement
    const controller = new AbortController()
    const room = outline(width, height)
    const maxRadius = Math.sqrt((maxFill * areaOf(room)) / (Math.max(1, moods.length) * Math.PI))
    const canvas = new BallCanvas(view, minPixelRatio, controller.signal)
    const scene = new BallScene(view, new BallWorld(room, shelf?.()), canvas, controller.signal)
    sceneRef.current = scene
    enableBallDragging(view, scene, controller.signal)
    const stop = layers.layers.subscribe((open) => {
      scene.isCovered = isCoveredByPage(layer, open)
    })
    setDrawn(false)
    const shown = scene.show({
      moods,
      above,
      radius: Math.min(radius(width), maxRadius),
      scaleOf: (mood) => shares?.get(mood) ?? 1,
      urlOf: (mood) => (DiaryMood.isAssetsEmoji(mood) ? `/${mood}` : undefined),
    })
    void shown.then(() => controller.signal.aborted || setDrawn(true))
    return () => {
      stop()
      controller.abort()
    }
  }, [moods, outline, shelf, radius, shares, above, minPixelRatio, width, height, layer])

  useEffect(() => {
    const view = container.current
    if (!dropped || !view || !sceneRef.current) return
    const { left, top } = view.getBoundingClientRect()
    const [x, y] = dropped.from
    if (!sceneRef.current.drop(dropped.mood, [x - left, y - top])) ToastHelper.showToast(S.ballOverflowHint)
  }, [dropped])

  return <div ref={container} className={styles.balls} role="img" aria-label={label} aria-busy={!isDrawn} />
}
