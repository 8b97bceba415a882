import { core } from '#app/bridge/core.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { neverAskAgainValue } from '#common/records/preferences/never_ask_again_value.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

/**
 * Reminds a user who has written a lot that there is no copy of the diary anywhere else. Returns whether it has shown the
 * reminder.
 */
export async function remindToSetUpSync(ref: Pick<Ref, 'notifier'>): Promise<boolean> {
  const isDue = await core.sync.isReminderDue()
  // Shows no reminder if a page or dialog is open. The user may have started to write meanwhile, and would continue to type in
  // the new dialog.
  if (!isDue || layers.canPop) return false
  const answer = await NavigationHelper.showThreeButtonsWarn({
    title: S.warmTipKindTitle,
    content: S.syncSetupReminderLongBody,
    confirm: S.goToSyncSettings,
    cancel: S.maybeLater,
    warn: S.understoodDoNotRemindAgain,
  })
  const config = ref.notifier(syncConfigProvider)
  config.change('lastRequestSyncConfigTime', answer === 'warn' ? neverAskAgainValue : now())
  if (answer === 'confirm') void NavigationHelper.goSyncPage()
  return true
}
