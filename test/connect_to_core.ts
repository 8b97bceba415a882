import { createBirpc } from 'birpc'
import { WebSocket } from 'ws'
import { authenticate } from '#app/bridge/access_key.ts'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { createRemote, type Remote } from '#common/calls/remote.ts'
import type { Api } from '#core/api.ts'
import type { RunningDiary } from './running_diary.ts'

interface CoreConnection {
  readonly core: Remote<Api>
  /** Access token for requests for media and uploads. */
  readonly token: string
  readonly socket: WebSocket
}

/** Connects a test to the running diary without a page. Calls are encoded as those of the page are. */
export async function connectToCore({ address }: RunningDiary): Promise<CoreConnection> {
  const { host, origin, searchParams } = new URL(address)
  const socket = new WebSocket(`ws://${host}/`, { headers: { origin } })
  const { token } = await authenticate(socket as never, host, searchParams.get('key') ?? '')
  const connection = createBirpc<Record<string, (...args: unknown[]) => unknown>, object, false>(
    {},
    {
      proxify: false,
      post: (message) => socket.send(message),
      on: (receive) => socket.on('message', (data) => receive(data.toString())),
      serialize: encodeMessage,
      deserialize: decodeMessage,
    },
  )
  return { core: createRemote<Api>((name, args) => connection.$call(name, ...args)), token, socket }
}
