import { languageOf } from '../../common/texts/language.ts'
import { KVHelper } from '../bridge/kv_helper.ts'
import { haptics } from '../layers/haptics.ts'
import { showLanguage } from '../layers/language.ts'

const key = 'diary_preference'

interface DiaryPreference {
  readonly locale?: string
  readonly vibrate?: boolean
}

/** Puts the stored preferences in force. On the very first start the device's language is stored like a choice. */
export function applyDiaryPreference(): void {
  if (KVHelper.get(key) === undefined) setLocale(languageOf(navigator.language.split('-')[0] ?? ''))
  const { locale = '', vibrate = true } = readDiaryPreference()
  showLanguage(languageOf(locale))
  haptics.enabled = vibrate
}

export function setLocale(locale: string): void {
  KVHelper.put(key, JSON.stringify({ ...readDiaryPreference(), locale }))
  showLanguage(languageOf(locale))
}

/** A record that cannot be read counts as none, and stays in the store until the next choice. */
function readDiaryPreference(): DiaryPreference {
  try {
    const stored: unknown = JSON.parse(String(KVHelper.get(key)))
    return typeof stored === 'object' && stored !== null ? stored : {}
  } catch {
    return {}
  }
}
