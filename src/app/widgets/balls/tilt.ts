import type { Spot } from './outline.ts'

/** How many points a metre is. */
const strength = 200
const down: Spot = [0, 2000]

/** The hand is never quite still. Smaller changes than this would keep the balls awake for ever. */
const least = 140
const pause = 100

/** An iPhone tells nothing until it is asked for, within a tap. */
export async function requestTiltPermission(): Promise<void> {
  const motion = DeviceMotionEvent as { requestPermission?: () => Promise<unknown> }
  await motion.requestPermission?.().catch(() => undefined)
}

/** Tells which way is down, now and whenever the device is held another way. Without a sensor it stays below. */
export function watchTilt(pull: (way: Spot) => void, signal: AbortSignal): void {
  let told = down
  let last = 0
  pull(told)
  const onMotion = ({ accelerationIncludingGravity: felt, timeStamp }: DeviceMotionEvent) => {
    if (timeStamp - last < pause) return
    const way = wayDown(felt)
    if (Math.hypot(way[0] - told[0], way[1] - told[1]) < least) return
    last = timeStamp
    told = way
    pull(way)
  }
  window.addEventListener('devicemotion', onMotion, { signal })
}

/** A laptop tells once, and then nothing but nulls. */
function wayDown(felt: DeviceMotionEventAcceleration | null): Spot {
  if (typeof felt?.x !== 'number' || typeof felt.y !== 'number') return down
  // Safari tells it the other way round.
  const sign = navigator.vendor.startsWith('Apple') ? -strength : strength
  const [x, y] = [-felt.x * sign, felt.y * sign]
  // The sensor knows nothing of a page that has turned.
  const turned = ((screen.orientation?.angle ?? 0) * Math.PI) / 180
  const [cos, sin] = [Math.cos(turned), Math.sin(turned)]
  return [x * cos + y * sin, y * cos - x * sin]
}
