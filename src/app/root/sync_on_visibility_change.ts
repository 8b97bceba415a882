import { core } from '#app/bridge/core.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'

/** When the page is hidden or shown again, asks the core for a sync if there are changes that no other device has yet. */
export function syncOnVisibilityChange(container: ProviderContainer): () => void {
  const syncIfNeeded = () => {
    if (container.read(syncStateProvider).needSyncing) void core.sync.syncIfDue().catch(() => {})
  }
  document.addEventListener('visibilitychange', syncIfNeeded)
  return () => document.removeEventListener('visibilitychange', syncIfNeeded)
}
