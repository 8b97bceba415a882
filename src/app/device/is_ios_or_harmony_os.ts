/** The part of a browser's `navigator` that identifies the system. */
interface Navigator {
  readonly userAgent: string
  readonly maxTouchPoints: number
}

export const PlatformHelper = {
  isIOSOrOhos({ userAgent, maxTouchPoints }: Navigator): boolean {
    // An iPad identifies itself as a Mac, but no Mac has a touch screen.
    return (
      /iPhone|iPad|iPod|HarmonyOS|OpenHarmony/.test(userAgent) ||
      (userAgent.includes('Macintosh') && maxTouchPoints > 1)
    )
  },
}
