import { RemoteError } from '#common/calls/message.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { isSettingValue, type SettingValue } from '#common/settings/setting_value.ts'
import { core, emitCoreEvent, onCoreEvent } from './core.ts'

type Settings = Readonly<Record<string, SettingValue>>

let settings = new Map<string, SettingValue>()

interface Change {
  readonly key: string
  /** Null stands for a removal. */
  readonly value: SettingValue | null
}

/** The last change of each key, until the core has confirmed it. It is said again on the next connection. */
const unconfirmed = new Map<string, Change>()

/**
 * The diary's key-value store as the page sees it: read at once from memory, written through to the core.
 * Values are people's own, so none of them is ever logged.
 */
export const KVHelper = {
  get(key: string): SettingValue | undefined {
    return settings.get(key)
  },

  /**
   * Ignores what the store cannot hold, as a fraction or a map. Answers what the core had against it; for most
   * settings nobody needs to know, since the value stays here and goes out again on the next connection.
   */
  async put(key: string, value: SettingValue): Promise<RemoteError | undefined> {
    if (!isSettingValue(value)) return undefined
    return change(key, typeof value === 'object' ? [...value] : value)
  },

  remove(key: string): void {
    void change(key, null)
  },

  /** Counts one more under the drawer's counter and answers the new number. */
  increaseInt(): number {
    const stored = settings.get('drawer_emoji_pop_count')
    const next = (typeof stored === 'number' ? stored : 0) + 1
    void KVHelper.put('drawer_emoji_pop_count', next)
    return next
  },
}

function change(key: string, value: SettingValue | null): Promise<RemoteError | undefined> {
  const latest = { key, value }
  keep(latest)
  unconfirmed.set(key, latest)
  return send(latest)
}

function keep({ key, value }: Change): void {
  if (value === null) settings.delete(key)
  else settings.set(key, value)
}

async function send(change: Change): Promise<RemoteError | undefined> {
  const { key, value } = change
  try {
    const stored = await (value === null ? core.settings.remove(key) : core.settings.put(key, value))
    // The same value may be on its way again, with another one between them.
    if (unconfirmed.get(key) === change) {
      unconfirmed.delete(key)
      tell(key, value, stored)
    }
    return undefined
  } catch (error) {
    // The core could not write, or it is away and has said nothing.
    return error instanceof RemoteError ? error : undefined
  }
}

/** Takes over the core's record at the start of a connection, and tells the core what it missed. */
export function adoptSettings(snapshot: Settings): void {
  const before = settings
  settings = new Map(Object.entries(snapshot))
  for (const change of unconfirmed.values()) {
    keep(change)
    void send(change)
  }
  for (const key of new Set([...before.keys(), ...settings.keys()])) {
    tell(key, before.get(key) ?? null, settings.get(key) ?? null)
  }
}

/** What the page could not hear when the core changed it, it hears now. */
function tell(key: string, before: SettingValue | null, value: SettingValue | null): void {
  if (!isDeepEqual(before, value)) emitCoreEvent('settingChanged', { key, value })
}

/** True while something that was set here has not reached the disk. */
export function hasUnsavedSettings(): boolean {
  return unconfirmed.size > 0
}

onCoreEvent('settingChanged', (change) => {
  if (!unconfirmed.has(change.key)) keep(change)
})
