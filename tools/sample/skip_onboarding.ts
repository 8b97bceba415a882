import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import type { Language } from '#common/texts/language.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { SecretStore } from '#core/settings/secret_store.ts'

/**
 * Prepares the folder of a diary as if its user had agreed to the privacy notice and gone through the first steps. The diary
 * must not be running. An existing diary keeps its language.
 */
export async function skipOnboarding(home: string, language: Language = 'en'): Promise<void> {
  const support = join(home, 'support')
  await mkdir(support, { recursive: true })
  const secrets = await SecretStore.open(join(support, 'secrets.json'))
  const settings = await KeyValueStore.open(join(support, 'preferences.json'), secrets)
  const known = settings.record('diary_preference') ?? DiaryConfig.of({ locale: language })
  settings.put('diary_preference', DiaryConfig.toJsonText({ ...known, agreePrivacy: true }))
  settings.put(onboardingSeenKey, true)
  await settings.end()
}
