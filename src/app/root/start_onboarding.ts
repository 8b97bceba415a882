import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import { sleep } from '#common/time/sleep.ts'

/** The person sees first whose notice it is. */
const aMoment = 200

/** Asks for consent, and leads through a diary that nobody has written in. Either is done once. */
export async function startOnboarding(container: ProviderContainer): Promise<void> {
  if (!container.read(diaryConfigStateProvider).agreePrivacy) {
    await sleep(aMoment)
    await NavigationHelper.showPrivacyDialog()
  }
  if (KVHelper.get(onboardingSeenKey) === true) return
  const isWritten = await retryCallInBackground(() => core.diaryPieceDao.getUserDiariesCountForOnboarding())
  if (isWritten > 0) void KVHelper.put(onboardingSeenKey, true)
  else await NavigationHelper.goOnboarding()
}
