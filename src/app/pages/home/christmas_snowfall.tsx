import { useEffect, useRef } from 'react'
import { isCoveredByPage } from '#app/layers/is_covered_by_page.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import styles from './christmas_snowfall.module.css'
import { flakeCount, flakeSize, moveFlake, newFlake, type Snowflake } from './snowflakes.ts'

/** Shows falling snow over the home page at Christmas. */
export function ChristmasSnowfall() {
  const isTime = useWatch(todayProvider, () => VomoFestival.isChristmas)
  return isTime && <Snow />
}

/**
 * Maximum time step of the snow animation in seconds. After a pause, for example while another page covers the snow, it
 * continues where it was.
 */
const maxTimeStep = 0.05

function Snow() {
  const canvas = useRef<HTMLCanvasElement>(null)
  const flakes = useRef<readonly Snowflake[]>([])
  const { layer } = useLayer()
  const isHidden = isCoveredByPage(layer, useSignal(layers.layers))
  useEffect(() => {
    const element = canvas.current
    const context = element?.getContext('2d')
    if (isHidden || !element || !context || prefersReducedMotion()) return
    const canvasSize = () => ({ width: element.clientWidth, height: element.clientHeight })
    if (flakes.current.length === 0)
      flakes.current = Array.from({ length: flakeCount }, () =>
        newFlake(canvasSize(), Math.random() * canvasSize().height),
      )
    let last = performance.now()
    let frame = 0
    const draw = (now: number) => {
      const { width, height } = canvasSize()
      const seconds = Math.min(maxTimeStep, (now - last) / 1000)
      last = now
      // Setting the size of a canvas also clears it.
      Object.assign(element, { width, height })
      context.fillStyle = getComputedStyle(element).color
      flakes.current = flakes.current.map((flake) => moveFlake(flake, seconds, { width, height }))
      for (const flake of flakes.current) {
        context.globalAlpha = flake.nearness
        context.beginPath()
        context.arc(flake.x, flake.y, flakeSize(flake) / 2, 0, 2 * Math.PI)
        context.fill()
      }
      frame = requestAnimationFrame(draw)
    }
    frame = requestAnimationFrame(draw)
    return () => cancelAnimationFrame(frame)
  }, [isHidden])
  return <canvas ref={canvas} className={styles.snow} aria-hidden />
}
