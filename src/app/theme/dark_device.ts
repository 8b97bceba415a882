import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** Whether the device itself is set to dark. */
class DarkDevice extends Notifier<boolean> {
  build(): boolean {
    const query = matchMedia('(prefers-color-scheme: dark)')
    const follow = () => {
      this.state = query.matches
    }
    query.addEventListener('change', follow)
    this.ref.onDispose(() => query.removeEventListener('change', follow))
    return query.matches
  }
}

export const darkDeviceProvider = notifierProvider('darkDeviceProvider', () => new DarkDevice())
