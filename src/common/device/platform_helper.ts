/** The part of a browser's `navigator` that tells the system it runs on. */
interface Navigator {
  readonly userAgent: string
  readonly maxTouchPoints: number
}

export const PlatformHelper = {
  isIOSOrOhos({ userAgent, maxTouchPoints }: Navigator): boolean {
    // An iPad says that it is a Mac, but no Mac has a touch screen.
    return (
      /iPhone|iPad|iPod|HarmonyOS|OpenHarmony/.test(userAgent) ||
      (userAgent.includes('Macintosh') && maxTouchPoints > 1)
    )
  },
}
