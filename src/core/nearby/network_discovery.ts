import { setTimeout as sleep } from 'node:timers/promises'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import type { DeviceDiscoveryStatus, NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { BroadcastSocket } from './broadcast_socket.ts'
import { DiscoveryProtocol, type Self } from './discovery_messages.ts'
import { scanNetwork } from './scan_network.ts'

/** Number of broadcasts in each search for other devices, and the pause in ms after each. */
const announcementsPerSearch = 3
const announcementInterval = 5000

/**
 * Maximum number of devices in the list. Otherwise somebody who sends from more and more addresses could fill the memory and
 * the page.
 */
const maxDevices = 100

interface Parts {
  readonly self: () => Self
  readonly changed: (status: DeviceDiscoveryStatus) => void
  /** Called when the IP addresses of this device have changed, also when it has none any more. */
  readonly onAddressChange: () => void
}

/** Finds the other devices in the network. Stores them by their IP addresses. */
export class NetworkDiscovery {
  readonly #parts: Parts
  readonly #broadcastSocket: BroadcastSocket
  readonly #devices = new Map<string, NetworkDevice>()
  /** IP addresses of the devices that the current search has found. Undefined if no search is running. */
  #foundNow: Set<string> | undefined
  #stopped = new AbortController()

  constructor(parts: Parts) {
    this.#parts = parts
    this.#broadcastSocket = new BroadcastSocket({
      onMessage: (message, from) => this.#receive(String(message), from),
      onArrival: () => this.announce(true),
      onAddressChange: parts.onAddressChange,
    })
  }

  get status(): DeviceDiscoveryStatus {
    return { isScanning: this.#foundNow !== undefined, discoveredDevices: [...this.#devices.values()] }
  }

  startListening = () => this.#broadcastSocket.listen()

  /**
   * Searches for other devices by broadcasts and by a request to every address in the network. Removes known devices that no
   * longer respond.
   */
  async startDiscovery(): Promise<void> {
    if (this.#foundNow) return
    const { signal } = this.#stopped
    const found = new Set<string>()
    this.#foundNow = found
    this.#reportStatus()
    const sendAnnouncements = async () => {
      for (let index = 0; index < announcementsPerSearch && !signal.aborted; index++) {
        this.announce(true)
        await sleep(announcementInterval, undefined, { signal }).catch(() => {})
      }
    }
    const onFound = (device: NetworkDevice) => {
      if (!signal.aborted) this.addDevice(device)
    }
    await Promise.all([sendAnnouncements(), scanNetwork(this.#parts.self(), onFound)])
    if (signal.aborted) return
    for (const ip of this.#devices.keys()) if (!found.has(ip)) this.#devices.delete(ip)
    this.#foundNow = undefined
    this.#reportStatus()
  }

  announce(expectsReply: boolean): void {
    void this.#broadcastSocket.send(
      JSON.stringify(DiscoveryProtocol.createAnnouncement(this.#parts.self(), expectsReply)),
    )
  }

  addDevice = (device: NetworkDevice): void => {
    if (this.#devices.size >= maxDevices && !this.#devices.has(device.ip)) return
    this.#foundNow?.add(device.ip)
    this.#devices.set(device.ip, device)
    this.#reportStatus()
  }

  find = (ip: string): NetworkDevice | undefined => this.#devices.get(ip)

  stop(): void {
    this.#stopped.abort()
    this.#stopped = new AbortController()
    this.#foundNow = undefined
    this.#devices.clear()
    this.#broadcastSocket.close()
  }

  #receive(message: string, from: string): void {
    const json = tryParseJson(message)
    const device = DiscoveryProtocol.parseDiscoveryMessage(json, from)
    if (!device || device.deviceId === this.#parts.self().fingerprint) return
    this.addDevice(device)
    // Reply after a random time. If all devices replied at once, the Wi-Fi would lose some of the messages.
    if (isJsonObject(json) && json.announce === true) {
      const { signal } = this.#stopped
      setTimeout(() => signal.aborted || this.announce(false), 100 + Math.random() * 499)
    }
  }

  #reportStatus(): void {
    this.#parts.changed(this.status)
  }
}
