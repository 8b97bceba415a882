import { type AddressInfo, createServer, type Server } from 'node:net'
import { NetworkNamespace } from './network_namespace.ts'

/** Simulates the Wi-Fi of a home. Its hosts can reach each other and nothing else. */
export class NamespaceNetwork {
  readonly #lan: NetworkNamespace
  readonly #hosts: NamespaceHost[] = []

  private constructor(lan: NetworkNamespace) {
    this.#lan = lan
  }

  static async start(): Promise<NamespaceNetwork> {
    const lan = await NetworkNamespace.make()
    await lan.ip('link add lan type bridge')
    await lan.ip('link set lan up')
    return new NamespaceNetwork(lan)
  }

  /** Adds a device to the network. */
  async join(address = `192.168.77.${this.#hosts.length + 21}`): Promise<NamespaceHost> {
    const namespace = await NetworkNamespace.make(this.#lan)
    const host = new NamespaceHost(namespace, this.#lan, `port${this.#hosts.length}`)
    this.#hosts.push(host)
    await host.connects()
    await host.changesAddress(address)
    return host
  }

  end(): void {
    for (const host of this.#hosts) host.end()
    this.#lan.end()
  }
}

/** A device in the network, with its own Wi-Fi interface and loopback. */
export class NamespaceHost {
  readonly #namespace: NetworkNamespace
  readonly #lan: NetworkNamespace
  readonly #port: string
  readonly #forwarders: Server[] = []
  address = ''

  constructor(namespace: NetworkNamespace, lan: NetworkNamespace, port: string) {
    this.#namespace = namespace
    this.#lan = lan
    this.#port = port
  }

  /** First words of a command line. A command that follows them runs on this simulated device. */
  get entry(): readonly string[] {
    return this.#namespace.entry
  }

  run = (line: readonly string[]) => this.#namespace.run(line)

  /** Changes the network configuration of the host, for example with `link set wlan0 down`. */
  ip = (words: string) => this.#namespace.ip(words)

  /** Connects the host to the Wi-Fi. Its system sees a new Wi-Fi interface, which doesn't have an address yet. */
  async connects(): Promise<void> {
    await this.#lan.ip(`link add ${this.#port} type veth peer name wlan0 netns ${this.#namespace.pid}`)
    await this.#lan.ip(`link set ${this.#port} up master lan`)
  }

  disconnects = () => this.#lan.ip(`link del ${this.#port}`)

  /** Gives the host another address and a default route, as most routers do. Nothing answers at the router's address. */
  async changesAddress(address: string): Promise<void> {
    await this.ip('addr flush dev wlan0')
    await this.ip(`addr add ${address}/24 brd + dev wlan0`)
    await this.ip('link set wlan0 up')
    await this.ip(`route add default via ${address.replace(/\d+$/, '254')}`)
    this.address = address
  }

  /** Stops all traffic of this host. Neither the host nor the others notice that the connection is interrupted. */
  stopsTraffic = () => this.#lan.ip(`link set ${this.#port} nomaster`)

  restoresTraffic = () => this.#lan.ip(`link set ${this.#port} master lan`)

  /** Stops multicast to this host, as many Wi-Fis do. Unicast and broadcast still arrive. */
  stopsMulticast = () => this.#lan.run(['bridge', 'link', 'set', 'dev', this.#port, 'mcast_flood', 'off'])

  /** Limits the speed of the host's Wi-Fi in both directions, for example to `20mbit`. */
  async limitsSpeed(rate: string): Promise<void> {
    const slow = (device: string) =>
      `tc qdisc replace dev ${device} root tbf rate ${rate} burst 64kb latency 100ms`.split(' ')
    await this.#lan.run(slow(this.#port))
    await this.#namespace.run(slow('wlan0'))
  }

  /** Returns a port through which a browser outside reaches the port of the same number on this host's loopback. */
  async forwardPort(): Promise<number> {
    const forwarder = createServer({ pauseOnConnect: true }, (socket) => {
      this.#namespace.receive((forwarder.address() as AddressInfo).port, socket)
    })
    await new Promise<void>((resolve) => forwarder.listen(0, '127.0.0.1', resolve))
    this.#forwarders.push(forwarder)
    return (forwarder.address() as AddressInfo).port
  }

  end(): void {
    for (const forwarder of this.#forwarders) forwarder.close()
    this.#namespace.end()
  }
}
