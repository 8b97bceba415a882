import { notifierProvider } from '#app/providers/provider.ts'
import { NumberNotifier } from './number_notifier.ts'
import { VomoColor } from './vomo_color.ts'

/** The colour from which the diary's theme grows. */
export class VomoThemeColor extends NumberNotifier<number> {
  protected readonly key = 'theme_color'
  protected fromStored = (stored: unknown) =>
    typeof stored === 'number' && stored >= 0 && stored <= 0xffffffff ? stored : VomoColor.orange.color
  protected toStored = (color: number) => color
}

export const vomoThemeColorProvider = notifierProvider('vomoThemeColorProvider', () => new VomoThemeColor())
