/** Short vibrations under the finger, on devices that support them. */
export const haptics = {
  /** Whether the user wants vibrations for taps. */
  enabled: true,

  /** For a tap that opens, closes or selects something. */
  selectionClick(): void {
    if (haptics.enabled) vibrate(8)
  },

  /** For a switch that changes its state. It also vibrates if `enabled` is false. */
  lightImpact(): void {
    vibrate(12)
  },
}

function vibrate(milliseconds: number): void {
  // Before the first touch the browser would refuse to vibrate and log a warning.
  if (navigator.userActivation?.hasBeenActive === false) return
  // Safari has no `navigator.vibrate`.
  navigator.vibrate?.(milliseconds)
}
