import { createBirpc } from 'birpc'
import { WebSocket } from 'ws'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { RunningDiary } from '../test/running_diary.ts'
import { benchDatabase } from './bench/database.ts'
import { median, report } from './bench/measure.ts'

/** Times the paths that a person feels, each beside the bare operation below it. */
export async function run(): Promise<void> {
  const diary = await RunningDiary.start()
  try {
    await benchCalls(diary)
  } finally {
    await diary.remove()
  }
  await benchDatabase()
}

/** The page's calls, against the same bytes sent back by the socket itself. */
async function benchCalls(diary: RunningDiary): Promise<void> {
  const { origin, host } = new URL(diary.address)
  const cookie = (await fetch(diary.address)).headers.get('set-cookie')?.split(';')[0] ?? ''
  const socket = new WebSocket(`ws://${host}/`, { headers: { cookie, origin } })
  await new Promise((resolve) => socket.once('open', resolve))
  const line = createBirpc<{ 'settings.reveal'(key: string): unknown }, object, false>(
    {},
    {
      proxify: false,
      post: (message) => socket.send(message),
      on: (receive) => socket.on('message', (data) => receive(data.toString())),
      serialize: encodeMessage,
      deserialize: decodeMessage,
    },
  )
  const ping = () => {
    const pong = new Promise((resolve) => socket.once('pong', resolve))
    socket.ping()
    return pong
  }
  report(
    'a call of the core',
    await median(() => line.$call('settings.reveal', 'user')),
    await median(ping),
    'a bare ping',
  )
  socket.close()
}
