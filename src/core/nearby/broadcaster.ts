import { createSocket, type Socket } from 'node:dgram'
import { once } from 'node:events'
import { machineTime } from '#common/time/clock.ts'
import { type OwnAddress, ownAddresses } from './own_addresses.ts'

const group = '224.0.0.167'
const port = 45998

/** Interval in ms for checking the networks. Node.js has no event for a Wi-Fi that comes back. */
const lookEvery = 1000

/** If this many ms have passed since the last check, the device was asleep. */
const sleep = 5 * lookEvery

interface Ears {
  /** Called for each message. It can have any content and come from any device. */
  heard(message: Buffer, from: string): void
  /** Called when this device has woken up or joined another network, where no device knows it yet. */
  arrived(): void
  /** Called when this device has other addresses than before, or none. */
  moved(): void
}

/** Sends messages to all devices in the local networks and receives theirs. */
export class Broadcaster {
  readonly #ears: Ears
  #listener: Socket | undefined
  #starting: Promise<void> | undefined
  #looking: NodeJS.Timeout | undefined

  constructor(ears: Ears) {
    this.#ears = ears
  }

  /**
   * Starts to receive messages. Throws if another program has reserved the port. If there is no network yet, joins it later.
   */
  listen(): Promise<void> {
    this.#starting ??= this.#listen().catch((error) => {
      this.close()
      throw error
    })
    return this.#starting
  }

  async #listen(): Promise<void> {
    const listener = createSocket({ type: 'udp4', reuseAddr: true })
    this.#listener = listener
    listener.bind(port, '0.0.0.0')
    await once(listener, 'listening')
    // The next check recovers from errors, for example after the network was lost.
    listener.on('error', () => {})
    listener.on('message', (message, { address }) => this.#ears.heard(message, address))
    let known = await this.#join()
    // Use the system time, because `performance.now()` may stop while the device sleeps.
    let looked = machineTime()
    const look = async () => {
      const [networks, now] = [await this.#join(), machineTime()]
      if (this.#listener !== listener) return
      const hasArrived = networks !== '' && (networks !== known || now - looked > sleep)
      const hasMoved = networks !== known
      known = networks
      looked = now
      if (hasMoved) this.#ears.moved()
      if (hasArrived) this.#ears.arrived()
    }
    if (this.#listener === listener) this.#looking = setInterval(look, lookEvery)
  }

  /**
   * Joins the multicast group in each network. Otherwise the system would choose the network with the default route, which may
   * be the mobile one, and would join none if there is no default route. Returns this device's addresses.
   */
  async #join(): Promise<string> {
    const own = await ownAddresses()
    for (const { address } of own) {
      try {
        this.#listener?.addMembership(group, address)
      } catch {
        // This device has already joined, or the network has just been lost.
      }
    }
    return own.map(({ address }) => address).join()
  }

  /**
   * Sends a message to the multicast group and as a broadcast: many Wi-Fi networks that don't forward the one forward the
   * other.
   */
  async say(message: string): Promise<void> {
    await Promise.all((await ownAddresses()).map((own) => sayIn(own, message)))
  }

  close(): void {
    clearInterval(this.#looking)
    this.#listener?.close()
    this.#listener = undefined
    this.#starting = undefined
  }
}

/**
 * Sends a message in one network. Each network needs its own socket: a shared one would send everything through the network
 * that was set last.
 */
async function sayIn({ address, broadcast }: OwnAddress, message: string): Promise<void> {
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
    // The network was lost meanwhile.
  } finally {
    socket.close()
  }
}
