import { openCoreLine } from '../test/core_line.ts'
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
  const { core, socket } = await openCoreLine(diary)
  const ping = () => {
    const pong = new Promise((resolve) => socket.once('pong', resolve))
    socket.ping()
    return pong
  }
  report(
    'a call of the core',
    await median(() => core.settings.reveal('user')),
    await median(ping),
    'a bare ping',
  )
  socket.close()
}
