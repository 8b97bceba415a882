import { notifierProvider } from '#app/providers/provider.ts'
import { valueAt } from '#common/records/value_at.ts'
import { NumberNotifier } from './number_notifier.ts'

const themeModes = ['system', 'light', 'dark'] as const

export type ThemeMode = (typeof themeModes)[number]

/** Whether the diary is as bright as the device. */
export class VomoThemeMode extends NumberNotifier<ThemeMode> {
  protected readonly key = 'theme_mode'
  protected fromStored = (stored: unknown) => valueAt(themeModes, Number(stored))
  protected toStored = (mode: ThemeMode) => themeModes.indexOf(mode)
}

export const vomoThemeModeProvider = notifierProvider('vomoThemeModeProvider', () => new VomoThemeMode())
