import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import { sleep } from '#common/time/sleep.ts'

/** Delay in ms before the privacy notice appears, so that the user sees the app first. */
const noticeDelay = 200

/**
 * Asks for consent to the privacy notice, and shows the introduction if the user hasn't written anything yet. Once the user has
 * agreed or has seen the introduction, it doesn't appear again.
 */
export async function startOnboarding(container: ProviderContainer): Promise<void> {
  if (!container.read(diaryConfigStateProvider).agreePrivacy) {
    await sleep(noticeDelay)
    await NavigationHelper.showPrivacyDialog()
  }
  if (KVHelper.get(onboardingSeenKey) === true) return
  const entryCount = await retryCallInBackground(() => core.diaryPieceDao.getUserDiariesCountForOnboarding())
  if (entryCount > 0) void KVHelper.put(onboardingSeenKey, true)
  else await NavigationHelper.goOnboarding()
}
