import { RemoteError } from '#common/calls/message.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { isSettingValue, type SettingValue } from '#common/settings/setting_value.ts'
import { core, emitCoreEvent, onCoreEvent } from './core.ts'

type Settings = Readonly<Record<string, SettingValue>>

let settings = new Map<string, SettingValue>()

interface Change {
  readonly key: string
  /** Null removes the setting. */
  readonly value: SettingValue | null
}

/**
 * The last change of each setting, until the core has confirmed it. Unconfirmed changes are sent again on the next connection.
 */
const unconfirmed = new Map<string, Change>()

/**
 * The page's copy of the key-value store. Values are read from memory, and changes are also sent to the core. Values are
 * private, so never log them.
 */
export const KVHelper = {
  get(key: string): SettingValue | undefined {
    return settings.get(key)
  },

  /**
   * Stores a value. Values that the store doesn't support, such as fractions and maps, are ignored. Returns the core's error,
   * if there was one. Most callers can ignore it: the page keeps the value and sends it again on the next connection.
   */
  async put(key: string, value: SettingValue): Promise<RemoteError | undefined> {
    if (!isSettingValue(value)) return undefined
    return change(key, typeof value === 'object' ? [...value] : value)
  },

  remove(key: string): void {
    void change(key, null)
  },

  /** Increments the setting `drawer_emoji_pop_count` and returns the new number. */
  increaseInt(): number {
    const stored = settings.get('drawer_emoji_pop_count')
    const next = (typeof stored === 'number' ? stored : 0) + 1
    void KVHelper.put('drawer_emoji_pop_count', next)
    return next
  },
}

function change(key: string, value: SettingValue | null): Promise<RemoteError | undefined> {
  const latest = { key, value }
  applyChange(latest)
  unconfirmed.set(key, latest)
  return send(latest)
}

function applyChange({ key, value }: Change): void {
  if (value === null) settings.delete(key)
  else settings.set(key, value)
}

async function send(change: Change): Promise<RemoteError | undefined> {
  const { key, value } = change
  try {
    const stored = await (value === null ? core.settings.remove(key) : core.settings.put(key, value))
    // Compares the two `change` objects, not their values: the user may have changed the setting and changed it back meanwhile.
    if (unconfirmed.get(key) === change) {
      unconfirmed.delete(key)
      emitIfChanged(key, value, stored)
    }
    return undefined
  } catch (error) {
    // Either the core couldn't write the value, or the connection was lost.
    return error instanceof RemoteError ? error : undefined
  }
}

/** Replaces the settings by those of the core at the start of a connection, and sends unconfirmed changes again. */
export function replaceSettings(snapshot: Settings): void {
  const before = settings
  settings = new Map(Object.entries(snapshot))
  for (const change of unconfirmed.values()) {
    applyChange(change)
    void send(change)
  }
  for (const key of new Set([...before.keys(), ...settings.keys()])) {
    emitIfChanged(key, before.get(key) ?? null, settings.get(key) ?? null)
  }
}

/** Emits `settingChanged` if the core has another value for a setting than the page had. */
function emitIfChanged(key: string, before: SettingValue | null, value: SettingValue | null): void {
  if (!isDeepEqual(before, value)) emitCoreEvent('settingChanged', { key, value })
}

/** Whether the core hasn't confirmed all settings that were changed on this page. */
export function hasUnsavedSettings(): boolean {
  return unconfirmed.size > 0
}

onCoreEvent('settingChanged', (change) => {
  if (!unconfirmed.has(change.key)) applyChange(change)
})
