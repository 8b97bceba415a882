/*
 * Draws falling snow on a canvas at Christmas. An effect runs the animation: each frame resizes
 * the canvas, moves the flakes and paints them, then requests the next frame. The loop stops while
 * other layers cover the page and starts again afterwards with the same flakes.
 */
import { useEffect, useRef } from 'react'
import { isCovered } from '#app/layers/is_covered.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import { type Flake, flakeCount, moveFlake, newFlake, sizeOf } from './snow.ts'
import styles from './snowfall.module.css'

/** It snows over the page at Christmas. */
export function Snowfall() {
  const isTime = useWatch(todayProvider, () => VomoFestival.isChristmas)
  return isTime && <Snow />
}

/** After a pause, as when another page was open, the snow goes on where it was. */
const longestStep = 0.05

function Snow() {
  const canvas = useRef<HTMLCanvasElement>(null)
  // A ref keeps the flakes between runs of the effect, and replacing them in each frame causes no
  // render.
  const flakes = useRef<readonly Flake[]>([])
  const { layer } = useLayer()
  const isUnseen = isCovered(layer, useSignal(layers.layers))
  useEffect(() => {
    const element = canvas.current
    const paper = element?.getContext('2d')
    if (isUnseen || !element || !paper || prefersReducedMotion()) return
    const sky = () => ({ width: element.clientWidth, height: element.clientHeight })
    // Only the first run spreads flakes over the whole height. Later runs continue with the
    // existing ones.
    if (flakes.current.length === 0)
      flakes.current = Array.from({ length: flakeCount }, () => newFlake(sky(), Math.random() * sky().height))
    let last = performance.now()
    let frame = 0
    const draw = (now: number) => {
      const { width, height } = sky()
      // A frame after 16 ms moves the snow by 0.016 seconds, but a gap of 10 seconds counts as
      // 0.05. Even the nearest flake then falls at most 280 * 0.05 = 14 points.
      const seconds = Math.min(longestStep, (now - last) / 1000)
      last = now
      // Setting its size wipes the canvas, too.
      Object.assign(element, { width, height })
      // Has to come after the resize, which also resets the fill style.
      paper.fillStyle = getComputedStyle(element).color
      flakes.current = flakes.current.map((flake) => moveFlake(flake, seconds, { width, height }))
      for (const flake of flakes.current) {
        paper.globalAlpha = flake.nearness
        paper.beginPath()
        // sizeOf gives a diameter: nearness 0.5 means 6 points across and a radius of 3.
        paper.arc(flake.x, flake.y, sizeOf(flake) / 2, 0, 2 * Math.PI)
        paper.fill()
      }
      frame = requestAnimationFrame(draw)
    }
    frame = requestAnimationFrame(draw)
    // Cancels the latest requested frame, so no loop goes on after the page is covered or
    // unmounted.
    return () => cancelAnimationFrame(frame)
  }, [isUnseen])
  return <canvas ref={canvas} className={styles.snow} aria-hidden />
}
