/*
 * Carries two preferences, language and vibration, from the preference state into the modules that
 * act on them. Each listener selects just the value it needs, and `immediate` asks for a first
 * call with the current value, so stored choices apply without waiting for a change.
 */
import { haptics } from '#app/layers/haptics.ts'
import { switchLanguage } from '#app/layers/language.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { DiaryConfigMapper } from '#common/records/preferences/get_language_and_due_annual_report.ts'
import { diaryConfigStateProvider } from './general_preferences.ts'

/** Passes preferences on to code in lower layers, which can't read them itself. */
export function applyLanguageAndHaptics(container: ProviderContainer): void {
  container.listen(
    diaryConfigStateProvider,
    (config) => switchLanguage(DiaryConfigMapper.applyLocale(config)),
    {
      select: DiaryConfigMapper.applyLocale,
      immediate: true,
    },
  )
  container.listen(
    diaryConfigStateProvider,
    ({ vibrate }) => {
      haptics.enabled = vibrate
    },
    { select: ({ vibrate }) => vibrate, immediate: true },
  )
}
