import type { BallScene } from './ball_scene.ts'
import type { Ball } from './ball_world.ts'
import type { Spot } from './outline.ts'
import { requestTiltPermission } from './tilt.ts'

/** Milliseconds that a finger stays where it is before the ball below it grows. */
const longPress = 300
/** Points that it may tremble meanwhile. */
const tremble = 8

/**
 * Lets a finger pick balls up and throw them, or press one until it bursts. A finger that comes down beside them scrolls
 * the page, as ever.
 */
export function enableDragging(view: HTMLElement, scene: BallScene, signal: AbortSignal): void {
  const { world } = scene
  let held: { readonly ball: Ball; readonly from: Spot; readonly timer: number } | undefined
  const spotOf = ({ clientX, clientY }: Place): Spot => {
    const { left, top } = view.getBoundingClientRect()
    return [clientX - left, clientY - top]
  }
  const onTouch = (event: TouchEvent) => {
    const [touch] = event.changedTouches
    if (!touch || !world.ballAt(...spotOf(touch))) return
    event.preventDefault()
    // A drawer or a page that can be drawn away stays where it is.
    event.stopPropagation()
  }
  const onDown = (event: PointerEvent) => {
    const from = spotOf(event)
    const ball = world.ballAt(...from)
    if (!ball || held) return
    event.stopPropagation()
    view.setPointerCapture(event.pointerId)
    const press = () => {
      ball.isPressed = true
      scene.wake()
    }
    held = { ball, from, timer: window.setTimeout(press, longPress) }
  }
  const onMove = (event: PointerEvent) => {
    if (!held || !view.hasPointerCapture(event.pointerId)) return
    const { ball, from, timer } = held
    const spot = spotOf(event)
    if (!world.isCarried && Math.hypot(spot[0] - from[0], spot[1] - from[1]) < tremble) return
    clearTimeout(timer)
    ball.isPressed = false
    world.carry(ball, ...spot)
    scene.wake()
  }
  const onUp = () => {
    if (!held) return
    clearTimeout(held.timer)
    held.ball.isPressed = false
    held = undefined
    world.letGo()
    scene.wake()
  }
  // Whoever prevents this keeps the finger; `touch-action` would hold up the page everywhere on the view.
  view.addEventListener('touchstart', onTouch, { signal, passive: false })
  view.addEventListener('pointerdown', onDown, { signal })
  view.addEventListener('pointermove', onMove, { signal })
  view.addEventListener('lostpointercapture', onUp, { signal })
  // With a ball in the hand it is plain why the diary wants to know how the device is held.
  view.addEventListener('pointerup', () => held && void requestTiltPermission(), { signal })
}

type Place = Pick<PointerEvent, 'clientX' | 'clientY'>
