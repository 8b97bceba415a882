import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'

/** Name of the launcher icon that the user has chosen for the app. */
class LauncherIcon extends SettingNotifier<string> {
  protected fromStored = (stored: unknown) => (typeof stored === 'string' ? stored : 'MainActivity')
  protected toStored = (icon: string) => icon

  constructor() {
    super('app_icon')
  }

  update(icon: string): Promise<boolean> {
    return this.replace(icon)
  }
}

export const launcherIconProvider = notifierProvider('launcherIconProvider', () => new LauncherIcon())
