import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'

/** How the person keeps the diary in step with other places. */
export const syncConfigProvider = notifierProvider(
  'syncConfigProvider',
  () => new RecordNotifier('sync_preference'),
)
