import { randomBytes } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { LogHelper } from '../common/logging/logger.ts'
import { startClockAt } from '../common/time/clock.ts'
import { createApi } from './create_api.ts'
import { AppDb } from './db/app_db.ts'
import { AppHelper } from './device/app_helper.ts'
import { type Environment, readEnvironment } from './environment.ts'
import { BugHelper } from './errors/bug_helper.ts'
import { AllowedPaths } from './files/allowed_paths.ts'
import { FileOpenHelper } from './files/file_open_helper.ts'
import { lockHome } from './server/home_lock.ts'
import { HttpServer } from './server/http_server.ts'
import { PageLine } from './server/page_line.ts'
import { Uploads } from './server/uploads.ts'
import { KVHelper } from './settings/key_value_store.ts'
import { SecretStore } from './settings/secret_store.ts'
import { setupLocator } from './setup_locator.ts'

const builtPage = join(import.meta.dirname, '../app')
const buildStamp = join(import.meta.dirname, '../.built')

/** Any of these will do while the person has not chosen one; the first is tried first, so that bookmarks last. */
const usualPorts = [7310, 7311, 7312, 7313, 0]

async function main(): Promise<void> {
  LogHelper.setupLogger((_, text) => process.stderr.write(`${text}\n`))
  const environment = readEnvironment(process.env)
  if (environment.clockStart) startClockAt(environment.clockStart)
  const lock = lockHome(environment.home)
  if (!lock) return announce(readFileSync(addressFile(environment), 'utf8'), environment)

  const locator = await setupLocator(environment)
  const bugs = locator.get(BugHelper)
  process.on('uncaughtException', (error) => bugs.report(error, error.stack, true))
  process.on('unhandledRejection', (error) => bugs.report(error, (error as Error)?.stack))

  const build = existsSync(buildStamp) ? readFileSync(buildStamp, 'utf8') : ''
  const line = new PageLine(createApi(locator, build), (error, call) => {
    bugs.report(`${call}: ${error}`, error.stack)
  })
  locator.get(KVHelper).onChanged((key, value, by) => {
    // The page knows what it has told, and an echo could overtake what it has written since.
    if (by === 'core') line.say('settingChanged', { key, value })
  })

  const uploads = new Uploads(join(environment.home, 'tmp', 'picked'))
  await uploads.clear()
  const server = new HttpServer({
    secret: await startSecret(locator.get(SecretStore)),
    pageFolder: builtPage,
    line,
    uploads,
    paths: locator.get(AllowedPaths),
    appHelper: locator.get(AppHelper),
  })
  const address = await listen(server, environment.port)
  writeFileSync(addressFile(environment), address, { mode: 0o600 })
  announce(address, environment)

  const end = async () => {
    server.close()
    locator.made(AppDb)?.close()
    await locator.get(KVHelper).flushed()
    process.exit(0)
  }
  process.once('SIGINT', end)
  process.once('SIGTERM', end)
}

function addressFile({ home }: Environment): string {
  return join(home, 'support', 'address')
}

function announce(address: string, { openBrowser }: Environment): void {
  process.stdout.write(`ready ${address}\n`)
  // Without a browser of its own a machine still has the printed address.
  if (openBrowser) FileOpenHelper.openFile(address).catch(() => {})
}

/** Made once and kept, so that a bookmark and the browser's cookie go on working. */
async function startSecret(secrets: SecretStore): Promise<string> {
  const known = secrets.get('start_secret')
  if (known) return known
  const secret = randomBytes(24).toString('base64url')
  await secrets.put('start_secret', secret)
  return secret
}

async function listen(server: HttpServer, chosen: number | undefined): Promise<string> {
  for (const port of chosen === undefined ? usualPorts : [chosen]) {
    try {
      return await server.listen(port)
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    }
  }
  throw new Error(`Port ${chosen} is in use by another program. Choose another one with PORT=…`)
}

main().catch((error: Error) => {
  process.stderr.write(`The diary could not start: ${error.message}\n`)
  process.exit(1)
})
