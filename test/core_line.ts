import { createBirpc } from 'birpc'
import { WebSocket } from 'ws'
import { authenticate } from '#app/bridge/diary_key.ts'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { type Remote, remote } from '#common/calls/remote.ts'
import type { Api } from '#core/api.ts'
import type { RunningDiary } from './running_diary.ts'

interface CoreLine {
  readonly core: Remote<Api>
  /** Authorizes requests for media and uploads. */
  readonly token: string
  readonly socket: WebSocket
}

/** Connects to the running diary without a page. The calls are encoded as those of the page are. */
export async function openCoreLine({ address }: RunningDiary): Promise<CoreLine> {
  const { host, origin, searchParams } = new URL(address)
  const socket = new WebSocket(`ws://${host}/`, { headers: { origin } })
  const { token } = await authenticate(socket as never, host, searchParams.get('key') ?? '')
  const line = createBirpc<Record<string, (...args: unknown[]) => unknown>, object, false>(
    {},
    {
      proxify: false,
      post: (message) => socket.send(message),
      on: (receive) => socket.on('message', (data) => receive(data.toString())),
      serialize: encodeMessage,
      deserialize: decodeMessage,
    },
  )
  return { core: remote<Api>((name, args) => line.$call(name, ...args)), token, socket }
}
