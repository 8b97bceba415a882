import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

class DeviceDarkMode extends Notifier<boolean> {
  build(): boolean {
    const query = matchMedia('(prefers-color-scheme: dark)')
    const update = () => {
      this.state = query.matches
    }
    query.addEventListener('change', update)
    this.ref.onDispose(() => query.removeEventListener('change', update))
    return query.matches
  }
}

export const deviceDarkModeProvider = notifierProvider('deviceDarkModeProvider', () => new DeviceDarkMode())
