import { setTimeout as sleep } from 'node:timers/promises'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import type { DeviceDiscoveryStatus, NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { Broadcaster } from './broadcaster.ts'
import { DiscoveryProtocol, type Self } from './discovery_protocol.ts'
import { scan } from './scan.ts'

/** Number of announcements per search, and the pause in ms after each. */
const calls = 3
const pauseBetweenCalls = 5000

/**
 * Maximum number of devices in the list. Otherwise somebody who sends from more and more addresses could fill the memory and
 * the page.
 */
const mostDevices = 100

interface Parts {
  readonly self: () => Self
  readonly changed: (status: DeviceDiscoveryStatus) => void
  /** Called when this device has other addresses than before, or none. */
  readonly moved: () => void
}

/** Finds the other devices in the network. Stores them by their IP addresses. */
export class NetworkDiscovery {
  readonly #parts: Parts
  readonly #announcer: Broadcaster
  readonly #devices = new Map<string, NetworkDevice>()
  /** Addresses of the devices that the current search has found. Undefined if no search is running. */
  #met: Set<string> | undefined
  #end = new AbortController()

  constructor(parts: Parts) {
    this.#parts = parts
    this.#announcer = new Broadcaster({
      heard: (message, from) => this.#hear(String(message), from),
      arrived: () => this.announce(true),
      moved: parts.moved,
    })
  }

  get status(): DeviceDiscoveryStatus {
    return { isScanning: this.#met !== undefined, discoveredDevices: [...this.#devices.values()] }
  }

  startListening = () => this.#announcer.listen()

  /** Searches by announcements and by a request to every address. Removes devices that no longer respond. */
  async startDiscovery(): Promise<void> {
    if (this.#met) return
    const { signal } = this.#end
    const met = new Set<string>()
    this.#met = met
    this.#tell()
    const callOut = async () => {
      for (let call = 0; call < calls && !signal.aborted; call++) {
        this.announce(true)
        await sleep(pauseBetweenCalls, undefined, { signal }).catch(() => {})
      }
    }
    const found = (device: NetworkDevice) => {
      if (!signal.aborted) this.met(device)
    }
    await Promise.all([callOut(), scan(this.#parts.self(), found)])
    if (signal.aborted) return
    for (const ip of this.#devices.keys()) if (!met.has(ip)) this.#devices.delete(ip)
    this.#met = undefined
    this.#tell()
  }

  announce(isCall: boolean): void {
    void this.#announcer.say(JSON.stringify(DiscoveryProtocol.createAnnouncement(this.#parts.self(), isCall)))
  }

  met = (device: NetworkDevice): void => {
    if (this.#devices.size >= mostDevices && !this.#devices.has(device.ip)) return
    this.#met?.add(device.ip)
    this.#devices.set(device.ip, device)
    this.#tell()
  }

  find = (ip: string): NetworkDevice | undefined => this.#devices.get(ip)

  stop(): void {
    this.#end.abort()
    this.#end = new AbortController()
    this.#met = undefined
    this.#devices.clear()
    this.#announcer.close()
  }

  #hear(message: string, from: string): void {
    const said = tryParseJson(message)
    const device = DiscoveryProtocol.parseDiscoveryMessage(said, from)
    if (!device || device.deviceId === this.#parts.self().fingerprint) return
    this.met(device)
    // Wait for a random time. If all devices replied at once, the Wi-Fi would lose some of the messages.
    if (isJsonObject(said) && said.announce === true) {
      const { signal } = this.#end
      setTimeout(() => signal.aborted || this.announce(false), 100 + Math.random() * 499)
    }
  }

  #tell(): void {
    this.#parts.changed(this.status)
  }
}
