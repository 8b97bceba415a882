import { connectToCore } from '../test/connect_to_core.ts'
import { RunningDiary } from '../test/running_diary.ts'
import { benchDatabaseQueries } from './bench/database_queries.ts'
import { benchEditor } from './bench/editor.ts'
import { benchHomePage } from './bench/home_page.ts'
import { benchImportExport } from './bench/import_export.ts'
import { medianDuration, printComparison } from './bench/measure.ts'
import { benchSearchAndAlbum } from './bench/search_and_album.ts'
import { benchSync } from './bench/sync.ts'
import { rejectUnknownArguments } from './reject_unknown_arguments.ts'

const benches = {
  calls: benchCalls,
  database: benchDatabaseQueries,
  reading: benchHomePage,
  writing: benchEditor,
  sync: benchSync,
  finding: benchSearchAndAlbum,
  'in-and-out': benchImportExport,
}

/** Number of entries in a diary after eleven years of writing. */
const usualEntries = 10_000

/**
 * Measures how long users wait: all benchmarks, or only the named ones, in a diary with this many entries.
 *
 * `npm run bench -- reading 40000`
 */
export async function run(args: readonly string[]): Promise<void> {
  const isCount = (word: string) => /^\d+$/.test(word)
  const names = args.filter((word) => !isCount(word))
  rejectUnknownArguments(names, Object.keys(benches))
  const count = Number(args.find(isCount) ?? usualEntries)
  for (const [name, bench] of Object.entries(benches)) {
    if (names.length === 0 || names.includes(name)) await bench(count)
  }
}

/** Measures a call from the page to the core, compared with a bare ping on the same WebSocket. */
async function benchCalls(): Promise<void> {
  const diary = await RunningDiary.start()
  const { core, socket } = await connectToCore(diary)
  const ping = () => {
    const pong = new Promise((resolve) => socket.once('pong', resolve))
    socket.ping()
    return pong
  }
  printComparison(
    'a call of the core',
    await medianDuration(() => core.settings.reveal('user')),
    await medianDuration(ping),
    'a bare ping',
  )
  socket.close()
  await diary.remove()
}
