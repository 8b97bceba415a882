import { createReadStream } from 'node:fs'
import { rm, stat } from 'node:fs/promises'
import { basename, dirname } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { formatRoundedSize } from '#common/files/format_rounded_size.ts'
import { SyncFile } from '#common/records/sync/remote_file.ts'
import { S } from '#common/texts/s.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import type { PeerRequest, Reply } from './peer_request.ts'

/** Time in ms after which sending a file is cancelled if the other device has stopped reading it. */
const idleTimeout = 30_000

/** Sends the list of all media files. It is built without blocking the process, since there can be 50,000. */
export async function sendFileList({ host, response }: PeerRequest): Promise<undefined> {
  const texts: string[] = []
  await forEachYielding(await host.diary.files(), ({ path, name, size, createTime }) => {
    const file = { path: path.replaceAll('\\', '/'), name, size, createTime }
    texts.push(JSON.stringify({ ...file, local: false, isDir: false, isAliDriver: false }))
  })
  response.writeHead(200, { 'Content-Type': 'application/json' })
  response.end(`[${texts.join(',')}]`)
}

export async function sendFile({ host, response, query }: PeerRequest): Promise<Reply | undefined> {
  // The other device has URL-encoded the path twice, and `query` has decoded it only once.
  const path = decodeURIComponent(query.get('filePath') ?? '')
  const isSnapshot = path === SyncFile.localSendDatabaseFile.path
  if (isSnapshot && !host.sharesEntries) return [423]
  const snapshot = isSnapshot ? await host.diary.pack(host.peer?.password) : undefined
  try {
    const file = snapshot ?? (await host.diary.fileOf(path))
    const found = file === undefined ? undefined : await stat(file).catch(() => undefined)
    if (!file || !found?.isFile()) return [404, 'File not found']
    host.pairedDeviceSync.logSentFile(
      S.logSends(basename(file), formatRoundedSize(found.size).replace(' ', '')),
    )
    response.writeHead(200, {
      'Content-Type': 'application/octet-stream',
      'Content-Length': found.size,
      'Cache-Control': 'no-cache',
      'Accept-Ranges': 'bytes',
      'Content-Disposition': `attachment; filename="${encodeURIComponent(basename(file))}"`,
    })
    response.setTimeout(idleTimeout, () => response.destroy())
    await pipeline(createReadStream(file, { highWaterMark: 1 << 18 }), response)
    return
  } finally {
    if (snapshot) await rm(dirname(snapshot), { recursive: true, force: true })
  }
}
