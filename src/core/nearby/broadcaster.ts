import { createSocket, type Socket } from 'node:dgram'
import { once } from 'node:events'
import { machineTime } from '#common/time/clock.ts'
import { type OwnAddress, ownAddresses } from './own_addresses.ts'

const group = '224.0.0.167'
const port = 45998

/** The pause between two looks at the networks: nobody tells Node.js when the Wi-Fi comes back. */
const lookEvery = 1000

/** A device that hasn't looked for so long has slept. */
const sleep = 5 * lookEvery

interface Ears {
  /** Somebody has said something; it may be anything, and from anybody. */
  heard(message: Buffer, from: string): void
  /** The device has woken up, or come into another network: nobody there knows of it. */
  arrived(): void
  /** It has another address, or none. */
  moved(): void
}

/** Speaks to all devices around, and hears them. */
export class Broadcaster {
  readonly #ears: Ears
  #listener: Socket | undefined
  #starting: Promise<void> | undefined
  #looking: NodeJS.Timeout | undefined

  constructor(ears: Ears) {
    this.#ears = ears
  }

  /** Fails when another program has the port for itself. Without any network it waits for one. */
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
    // An error such as that the network has gone is mended by the next look.
    listener.on('error', () => {})
    listener.on('message', (message, { address }) => this.#ears.heard(message, address))
    let known = await this.#join()
    // The clock on the wall tells how long it was: the machine's own one sleeps too.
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
   * Joins the group in each network by itself. Left to the system, it would be the one with the way out, which may be the
   * mobile one, and without a way out none at all.
   */
  async #join(): Promise<string> {
    const own = await ownAddresses()
    for (const { address } of own) {
      try {
        this.#listener?.addMembership(group, address)
      } catch {
        // It has been there since the last look, or the network has just gone.
      }
    }
    return own.map(({ address }) => address).join()
  }

  /** Wi-Fis that don't pass on to the group what is said there often do so for what is said to everybody. */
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

/** Each network has a socket of its own here: a shared one would send all by the network that it was told of last. */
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
    // The network has gone meanwhile.
  } finally {
    socket.close()
  }
}
