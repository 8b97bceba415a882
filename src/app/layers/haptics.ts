/** Short vibrations under the finger, on devices that support them. */
export const haptics = {
  /** Whether the user wants the phone to vibrate at each tap. */
  enabled: true,

  /** Vibration for a tap that opens, closes or selects something. */
  selectionClick(): void {
    if (haptics.enabled) vibrate(8)
  },

  /**
   * Vibration for a switch that is turned on or off, a photo that is taken, or a live photo that plays. It also works if the
   * user has turned off the vibration at taps.
   */
  lightImpact(): void {
    vibrate(12)
  },
}

function vibrate(milliseconds: number): void {
  // Before the first touch, browsers refuse to vibrate and log a warning.
  if (navigator.userActivation?.hasBeenActive === false) return
  // Safari has no `navigator.vibrate`.
  navigator.vibrate?.(milliseconds)
}
