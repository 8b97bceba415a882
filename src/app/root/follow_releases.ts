import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { appVersionProvider } from '#app/state/account/app_version.ts'

/** Asks for a new release now, and whenever somebody takes the diary up again. */
export function followReleases(container: ProviderContainer): () => void {
  const ask = () => {
    if (!document.hidden) void container.notifier(appVersionProvider).refresh()
  }
  ask()
  document.addEventListener('visibilitychange', ask)
  return () => document.removeEventListener('visibilitychange', ask)
}
