/** Short vibrations under the finger, on devices that support them. */
export const haptics = {
  /** The user's preference. */
  enabled: true,

  /** For a tap that opens, closes or selects something. */
  selectionClick(): void {
    if (haptics.enabled) vibrate(8)
  },

  /** For a switch that changes its state. It vibrates whatever the preference says. */
  lightImpact(): void {
    vibrate(12)
  },
}

function vibrate(milliseconds: number): void {
  // Before the first touch the browser would refuse to vibrate and log a warning.
  if (navigator.userActivation?.hasBeenActive === false) return
  // Safari doesn't support it.
  navigator.vibrate?.(milliseconds)
}
