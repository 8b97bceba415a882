import { createSocket, type Socket } from 'node:dgram'
import { once } from 'node:events'
import { systemTime } from '#common/time/clock.ts'
import { getOwnAddresses, type OwnAddress } from './own_addresses.ts'

const group = '224.0.0.167'
const port = 45998

/** Interval in ms for checking which networks this device is in. Node.js has no event for a Wi-Fi that comes back. */
const checkInterval = 1000

/** If more than this many ms have passed since the last check of the networks, the device was asleep. */
const sleepThreshold = 5 * checkInterval

interface Listeners {
  /** Called for each received message. It can have any content and come from any device. */
  onMessage(message: Buffer, from: string): void
  /** Called when this device has woken up or joined another network, where no device knows it yet. */
  onArrival(): void
  /** Called when the IP addresses of this device have changed, also when it has none any more. */
  onAddressChange(): void
}

/** Sends messages to all devices in the local networks and receives theirs. */
export class BroadcastSocket {
  readonly #listeners: Listeners
  #socket: Socket | undefined
  #starting: Promise<void> | undefined
  #checkTimer: NodeJS.Timeout | undefined

  constructor(listeners: Listeners) {
    this.#listeners = listeners
  }

  /**
   * Starts to receive messages. Throws if another program has reserved the port. If there is no network yet, joins one as soon
   * as possible.
   */
  listen(): Promise<void> {
    this.#starting ??= this.#listen().catch((error) => {
      this.close()
      throw error
    })
    return this.#starting
  }

  async #listen(): Promise<void> {
    const receiver = createSocket({ type: 'udp4', reuseAddr: true })
    this.#socket = receiver
    receiver.bind(port, '0.0.0.0')
    await once(receiver, 'listening')
    // Ignore errors, for example when the network is lost. The next check of the networks joins them again.
    receiver.on('error', () => {})
    receiver.on('message', (message, { address }) => this.#listeners.onMessage(message, address))
    let knownNetworks = await this.#join()
    // Use the system time, because `performance.now()` may stop while the device sleeps.
    let lastCheck = systemTime()
    const checkNetworks = async () => {
      const [networks, now] = [await this.#join(), systemTime()]
      if (this.#socket !== receiver) return
      const isNewHere = networks !== '' && (networks !== knownNetworks || now - lastCheck > sleepThreshold)
      const hasMoved = networks !== knownNetworks
      knownNetworks = networks
      lastCheck = now
      if (hasMoved) this.#listeners.onAddressChange()
      if (isNewHere) this.#listeners.onArrival()
    }
    if (this.#socket === receiver) this.#checkTimer = setInterval(checkNetworks, checkInterval)
  }

  /**
   * Joins the multicast group in each network. Otherwise the system would choose the network with the default route, which may
   * be the mobile one, and would join none if there is no default route. Returns this device's addresses.
   */
  async #join(): Promise<string> {
    const own = await getOwnAddresses()
    for (const { address } of own) {
      try {
        this.#socket?.addMembership(group, address)
      } catch {
        // This device has already joined the group, or the network has just been lost.
      }
    }
    return own.map(({ address }) => address).join()
  }

  /**
   * Sends a message both as a multicast and as a broadcast, because Wi-Fi networks that block the first often forward the
   * second.
   */
  async send(message: string): Promise<void> {
    await Promise.all((await getOwnAddresses()).map((own) => sendIn(own, message)))
  }

  close(): void {
    clearInterval(this.#checkTimer)
    this.#socket?.close()
    this.#socket = undefined
    this.#starting = undefined
  }
}

/**
 * Sends a message in one network. Each network needs its own socket: a shared one would send everything through the network
 * that was set last.
 */
async function sendIn({ address, broadcast }: OwnAddress, message: string): Promise<void> {
  const socket = createSocket('udp4')
  try {
    socket.bind(0, address)
    await once(socket, 'listening')
    socket.setBroadcast(true)
    socket.setMulticastInterface(address)
    const send = (to: string) =>
      new Promise<void>((resolve) => socket.send(message, port, to, () => resolve()))
    await Promise.all([send(group), send(broadcast)])
  } catch {
    // The network was lost before the message was sent.
  } finally {
    socket.close()
  }
}
