/** Ticks under the finger, where the device has them. */
export const haptics = {
  /** The person's preference. */
  enabled: true,

  /** The tick of a tap that opens, closes or chooses something. */
  selectionClick(): void {
    if (haptics.enabled) vibrate(8)
  },

  /** The tick of a switch that snaps over: it belongs to the switch, not to the preference. */
  lightImpact(): void {
    vibrate(12)
  },
}

function vibrate(milliseconds: number): void {
  // What comes by itself, before the first touch, would only make the browser complain.
  if (navigator.userActivation?.hasBeenActive === false) return
  // Safari has none.
  navigator.vibrate?.(milliseconds)
}
