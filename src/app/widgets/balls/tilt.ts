import type { Position } from './outline.ts'

/** Scale of the ball simulation: CSS pixels per metre. */
const pointsPerMetre = 200
const down: Position = [0, 2000]

/**
 * Smallest change of gravity to which the balls react. A hand is never quite still, and smaller changes would keep them moving
 * forever.
 */
const minChange = 140
const minInterval = 100

/** Asks for access to the motion sensor. An iPhone requires that, and allows it only in response to a tap. */
export async function requestTiltPermission(): Promise<void> {
  const motion = DeviceMotionEvent as { requestPermission?: () => Promise<unknown> }
  await motion.requestPermission?.().catch(() => undefined)
}

/**
 * Calls `onChange` with the direction of gravity, now and whenever the device is tilted. Without a motion sensor, gravity
 * always points down.
 */
export function watchTilt(onChange: (gravity: Position) => void, signal: AbortSignal): void {
  let reported = down
  let last = 0
  onChange(reported)
  const onMotion = ({ accelerationIncludingGravity: acceleration, timeStamp }: DeviceMotionEvent) => {
    if (timeStamp - last < minInterval) return
    const gravity = gravityOf(acceleration)
    if (Math.hypot(gravity[0] - reported[0], gravity[1] - reported[1]) < minChange) return
    last = timeStamp
    reported = gravity
    onChange(gravity)
  }
  window.addEventListener('devicemotion', onMotion, { signal })
}

/** A laptop without a motion sensor sends one event, whose values are all null. */
function gravityOf(acceleration: DeviceMotionEventAcceleration | null): Position {
  if (typeof acceleration?.x !== 'number' || typeof acceleration.y !== 'number') return down
  // Safari reports the acceleration with the opposite sign.
  const sign = navigator.vendor.startsWith('Apple') ? -pointsPerMetre : pointsPerMetre
  const [x, y] = [-acceleration.x * sign, acceleration.y * sign]
  // The axes of the motion sensor don't turn with the page when the phone is rotated.
  const rotation = ((screen.orientation?.angle ?? 0) * Math.PI) / 180
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)]
  return [x * cos + y * sin, y * cos - x * sin]
}
