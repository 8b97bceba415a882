import type { AddressInfo } from 'node:net'
import { connect, createServer, type Server, type Socket } from 'node:net'
import { onTestFinished } from 'vitest'
import { v2 as dav } from 'webdav-server'

export const account = { user: 'nora', password: '海 & secret' }

/** Starts a WebDAV server for a folder, and returns its port. The server is an npm package. */
export async function startWebDav(folder: string, kind: 'Basic' | 'Digest' = 'Basic'): Promise<number> {
  const users = new dav.SimpleUserManager()
  const user = users.addUser(account.user, account.password, false)
  const privileges = new dav.SimplePathPrivilegeManager()
  privileges.setRights(user, '/', ['all'])
  const httpAuthentication =
    kind === 'Basic'
      ? new dav.HTTPBasicAuthentication(users, 'home')
      : new dav.HTTPDigestAuthentication(users, 'home')
  const server = new dav.WebDAVServer({
    httpAuthentication,
    privilegeManager: privileges,
    requireAuthentification: true,
    port: 0,
    hostname: '127.0.0.1',
  })
  await server.setFileSystemAsync('/', new dav.PhysicalFileSystem(folder))
  const http = await server.startAsync(0)
  onTestFinished(() => server.stopAsync())
  return (http.address() as AddressInfo).port
}

/** A proxy between the app and a test server, which can break their connections. */
export class BreakableProxy {
  /** Number of bytes that the proxy still lets through, in both directions together. Then all connections break. */
  left = Number.POSITIVE_INFINITY
  readonly #server: Server
  readonly #sockets = new Set<Socket>()

  private constructor(target: number) {
    this.#server = createServer((near) => {
      const far = connect(target, '127.0.0.1')
      for (const [from, to] of [
        [near, far],
        [far, near],
      ] as const) {
        this.#sockets.add(from)
        from
          .on('error', () => {})
          .on('close', () => {
            this.#sockets.delete(from)
            to.destroy()
          })
        from.on('data', (bytes: Buffer) => {
          to.write(bytes.subarray(0, Math.max(0, this.left)))
          this.left -= bytes.length
          if (this.left <= 0)
            for (const socket of this.#sockets) if (!socket.writableEnded) socket.destroySoon()
        })
      }
    })
  }

  static async to(target: number): Promise<BreakableProxy> {
    const way = new BreakableProxy(target)
    await new Promise<void>((resolve) => way.#server.listen(0, '127.0.0.1', resolve))
    onTestFinished(() => {
      for (const socket of way.#sockets) socket.destroy()
      way.#server.close()
    })
    return way
  }

  get port(): number {
    return (this.#server.address() as AddressInfo).port
  }
}
