import { existsSync } from 'node:fs'
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { onTestFinished, vi } from 'vitest'
import { startSession } from '#app/bridge/connection.ts'
import { emitCoreEvent, setCallTransport } from '#app/bridge/core.ts'
import { ProviderContainer } from '#app/providers/provider_container.ts'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { type CallTransport, executeCall } from '#common/calls/remote.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import { createApi } from '#core/create_api.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'

interface StartOptions {
  /** Language of the device, as its browser reports it. */
  readonly language?: string
  /** Settings that an earlier start of the core has stored. */
  readonly settings?: Readonly<Record<string, SettingValue>>
}

interface RealCore {
  readonly home: string
  readonly locator: ServiceLocator
  readonly settings: KeyValueStore
  readonly container: ProviderContainer
  /** Sends a call to this core. Tests can wrap it to delay or change calls. */
  readonly call: CallTransport
  /** Starts the page's session with the core again, as after the connection was lost. */
  reconnect(): Promise<void>
}

/**
 * Starts a real core for tests of the page's state. The core has its own folder and runs in the same process. Calls and events
 * are encoded and decoded as between core and page.
 */
export async function startInProcessCore({
  language = 'en-GB',
  settings: storedSettings,
}: StartOptions = {}): Promise<RealCore> {
  const home = await testFolder()
  if (storedSettings) {
    await mkdir(join(home, 'support'))
    await writeFile(join(home, 'support/preferences.json'), JSON.stringify(storedSettings))
  }
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const settings = locator.get(KeyValueStore)
  const container = new ProviderContainer()
  onTestFinished(async () => {
    container.dispose()
    vi.unstubAllGlobals()
    await settings.flushed().catch(() => {})
    // If the test has needed no database so far, `get` would create one.
    if (existsSync(join(home, 'documents/db.sqlite'))) locator.get(AppDb).close()
  })

  const api = createApi(locator, '')
  const call: CallTransport = async (name, args) => {
    try {
      return encodeAndDecode(await executeCall(api, name, encodeAndDecode(args) as unknown[]))
    } catch (error) {
      throw (decodeMessage(encodeMessage({ e: error })) as { e: unknown }).e
    }
  }
  locator.get(PageEventBus).onEvent((event, value) => emitCoreEvent(event, encodeAndDecode(value)))
  vi.stubGlobal('navigator', { language })
  vi.stubGlobal('document', { documentElement: {} })
  vi.stubGlobal('localStorage', Object.create(localStorageMethods))
  setCallTransport(call)
  await startSession(call)
  return { home, locator, settings, container, call, reconnect: () => startSession(call) }
}

/** Methods of a fake `localStorage`. The items are properties of the object itself. */
const localStorageMethods = {
  getItem(this: Record<string, string>, name: string) {
    return this[name] ?? null
  },
  setItem(this: Record<string, string>, name: string, value: string) {
    this[name] = value
  },
  removeItem(this: Record<string, string>, name: string) {
    delete this[name]
  },
}

function encodeAndDecode(value: unknown): unknown {
  return (decodeMessage(encodeMessage({ value })) as { value: unknown }).value
}
