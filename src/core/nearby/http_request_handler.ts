import type { IncomingMessage, ServerResponse } from 'node:http'
import { isIP } from 'node:net'
import type { HostDevice, Reply } from './peer_request.ts'
import { routeGroups } from './route_handlers.ts'

const corsHeaders = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
  'Access-Control-Allow-Headers': 'Content-Type',
}

/** Handles an HTTP request of another device in the network. Only the paired device may use private routes. */
export async function handleRequest(
  request: IncomingMessage,
  response: ServerResponse,
  host: HostDevice,
): Promise<void> {
  // Refuse requests of web pages. One that is open on the paired device has the same IP address as that device. To read
  // responses it would need its own host name (DNS rebinding), so the `Host` header must be an IP address. An `Origin` header
  // also reveals a web page: the app never sends one.
  const { host: name = '', origin } = request.headers
  if (!isIP(name.split(':')[0] ?? '')) return reply(response, [403])
  if (request.method === 'OPTIONS') return void response.writeHead(200, corsHeaders).end()
  if (origin !== undefined) return reply(response, [403])
  const { pathname, searchParams: query } = new URL(request.url ?? '/', 'http://device')
  const path = pathname.slice(1)
  const group = routeGroups.find(({ matches }) => matches(path))
  const route = group?.routes.find(({ method, matches }) => method === request.method && matches(path))
  if (!route) return reply(response, [404, group?.notFound ?? 'Not found'])
  if (route.isPrivate) {
    if (!host.peer?.isSenderOf(request)) return reply(response, [403])
    host.pairedDeviceSync.trackResponse(response)
  }
  const from = request.socket.remoteAddress ?? ''
  try {
    const answer = await route.handle({ host, request, response, path, query, from })
    if (answer) reply(response, answer)
  } catch {
    if (response.headersSent) response.destroy()
    else reply(response, route.failure)
  }
}

function reply(response: ServerResponse, [status, body = '']: Reply): void {
  const isText = typeof body === 'string'
  response.writeHead(status, { 'Content-Type': isText ? 'text/plain; charset=utf-8' : 'application/json' })
  response.end(isText ? body : JSON.stringify(body))
}
