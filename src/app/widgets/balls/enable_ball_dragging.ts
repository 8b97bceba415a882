import type { BallScene } from './ball_scene.ts'
import type { Ball } from './ball_world.ts'
import type { Position } from './outline.ts'
import { requestTiltPermission } from './tilt.ts'

/** Time in ms that a finger must stay in place before the ball under it grows. */
const longPressTime = 300
/** Distance in CSS pixels that a finger may move and still count as staying in place. */
const moveTolerance = 8

/** Lets the user drag and throw balls, or press one until it bursts. A touch beside the balls scrolls the page as usual. */
export function enableBallDragging(view: HTMLElement, scene: BallScene, signal: AbortSignal): void {
  const { world } = scene
  let held: { readonly ball: Ball; readonly from: Position; readonly timer: number } | undefined
  const positionOf = ({ clientX, clientY }: ClientPosition): Position => {
    const { left, top } = view.getBoundingClientRect()
    return [clientX - left, clientY - top]
  }
  const onTouch = (event: TouchEvent) => {
    const [touch] = event.changedTouches
    if (!touch || !world.ballAt(...positionOf(touch))) return
    event.preventDefault()
    // Otherwise a drawer, or a page that can be swiped away, would move together with the ball.
    event.stopPropagation()
  }
  const onDown = (event: PointerEvent) => {
    const from = positionOf(event)
    const ball = world.ballAt(...from)
    if (!ball || held) return
    event.stopPropagation()
    view.setPointerCapture(event.pointerId)
    const press = () => {
      ball.isPressed = true
      scene.startAnimation()
    }
    held = { ball, from, timer: window.setTimeout(press, longPressTime) }
  }
  const onMove = (event: PointerEvent) => {
    if (!held || !view.hasPointerCapture(event.pointerId)) return
    const { ball, from, timer } = held
    const position = positionOf(event)
    if (!world.isDragging && Math.hypot(position[0] - from[0], position[1] - from[1]) < moveTolerance) return
    clearTimeout(timer)
    ball.isPressed = false
    world.drag(ball, ...position)
    scene.startAnimation()
  }
  const onUp = () => {
    if (!held) return
    clearTimeout(held.timer)
    held.ball.isPressed = false
    held = undefined
    world.release()
    scene.startAnimation()
  }
  // Cancelling `touchstart` stops the browser from scrolling only if a ball was touched. `touch-action` would stop it
  // everywhere on the view.
  view.addEventListener('touchstart', onTouch, { signal, passive: false })
  view.addEventListener('pointerdown', onDown, { signal })
  view.addEventListener('pointermove', onMove, { signal })
  view.addEventListener('lostpointercapture', onUp, { signal })
  // An iPhone asks the user for permission to use the motion sensor. Just after moving a ball, the user understands why.
  view.addEventListener('pointerup', () => held && void requestTiltPermission(), { signal })
}

type ClientPosition = Pick<PointerEvent, 'clientX' | 'clientY'>
