import { createServer, type Server } from 'node:http'
import { httpPort } from './discovery_messages.ts'
import { handleRequest } from './http_request_handler.ts'
import type { HostDevice } from './peer_request.ts'

/** HTTP server for other devices in the network. The app's own page uses a different server, which they can't reach. */
export class LocalNetworkServer {
  readonly #host: HostDevice
  #server: Server | undefined
  #starting: Promise<void> | undefined

  constructor(host: HostDevice) {
    this.#host = host
  }

  /** Starts the server. Throws if another program uses the port. */
  start(): Promise<void> {
    this.#starting ??= this.#listen().catch((error) => {
      this.#starting = undefined
      throw error
    })
    return this.#starting
  }

  async #listen(): Promise<void> {
    const server = createServer((request, response) => {
      handleRequest(request, response, this.#host).catch(() => response.destroy())
    })
    this.#server = server
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject)
      server.listen(httpPort, '0.0.0.0', resolve)
    })
  }

  /**
   * Stops the server and closes all connections, even those of downloads in progress: the other device may have left the
   * network long ago.
   */
  stop(): void {
    this.#server?.close()
    this.#server?.closeAllConnections()
    this.#server = undefined
    this.#starting = undefined
  }
}
