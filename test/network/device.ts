import { vi } from 'vitest'
import type { Remote } from '#common/calls/remote.ts'
import type { LocalNetworkStatus } from '#common/records/nearby/local_network_status.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { Api } from '#core/api.ts'
import { connectToCore } from '../connect_to_core.ts'
import { RunningDiary } from '../running_diary.ts'
import type { NamespaceHost } from './namespace_network.ts'

/** A running diary on a host of the virtual network. The test itself acts as its page. */
export class Device {
  readonly host: NamespaceHost
  readonly diary: RunningDiary
  readonly core: Remote<Api>

  private constructor(host: NamespaceHost, diary: RunningDiary, core: Remote<Api>) {
    this.host = host
    this.diary = diary
    this.core = core
  }

  static async on(host: NamespaceHost, deviceName: string, home?: string): Promise<Device> {
    const diary = await RunningDiary.start({ host, ...(home && { home }) })
    const { core } = await connectToCore(diary)
    await core.settings.put('sync_preference', SyncPreference.toJsonText(SyncPreference.of({ deviceName })))
    return new Device(host, diary, core)
  }

  /** Waits until `find` returns something for the current sync status of this device, and returns that. */
  waitsFor<Found>(find: (status: LocalNetworkStatus) => Found | undefined | null | false): Promise<Found> {
    return vi.waitUntil(async () => find(await this.core.nearby.status()) || undefined, { interval: 20 })
  }

  finds(other: Device): Promise<unknown> {
    return this.waitsFor(({ discovery }) =>
      discovery.discoveredDevices.some(({ ip }) => ip === other.host.address),
    )
  }

  /** Requests pairing with the other device, whose user accepts. */
  async pairsWith(other: Device): Promise<void> {
    await Promise.all([other.core.nearby.startServer(), this.core.nearby.startServer()])
    await this.finds(other)
    await this.core.nearby.requestDevicePairing(other.host.address)
    const { requestId, digits } = await other.waitsFor(({ requests }) => requests[0])
    await this.waitsFor(({ pairing }) => digits !== null && pairing.digits === digits)
    await this.core.nearby.confirmPairing(digits ?? '')
    await other.core.nearby.handlePairing(requestId, true)
    await this.waitsFor(({ pairing }) => pairing.step === 'succeeded')
  }
}
