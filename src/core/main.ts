import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { LogHelper } from '#common/logging/logger.ts'
import { startClockAt } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import { createApi } from './create_api.ts'
import { AppDb } from './db/app_db.ts'
import { DailyCopy } from './db/rescue/daily_copy.ts'
import { repairDatabaseIfDamaged } from './db/rescue/repair_database_if_damaged.ts'
import { initAfterConsent } from './device/init_after_consent.ts'
import { PhotoLibraryReader } from './device_photos/photo_library_reader.ts'
import { type Environment, readEnvironment } from './environment.ts'
import { ErrorLog } from './errors/error_log.ts'
import { PathHelper } from './files/app_folder_paths.ts'
import { removeDrafts } from './files/atomic_files.ts'
import { DataFolders } from './files/data_folders.ts'
import { FileOpenHelper } from './files/open_in_default_app.ts'
import { StoredPathResolver } from './files/stored_path_resolver.ts'
import { Jobs } from './jobs/jobs.ts'
import { SandboxedPageServer } from './links/sandboxed_page_server.ts'
import { DiaryLock } from './lock/diary_lock.ts'
import { WebAuthnKeys } from './lock/web_authn_keys.ts'
import { NewPhotoConverter } from './media/new_photo_converter.ts'
import { PageEventBus } from './page_event_bus.ts'
import { DisplayFileResolver } from './pictures/display_file_resolver.ts'
import { Thumbnails } from './pictures/thumbnails.ts'
import { Recordings } from './recordings/recordings.ts'
import { AccessControl } from './server/access_control.ts'
import { acquireDiary, releaseDiary } from './server/data_folder_lock.ts'
import { HttpServer } from './server/http_server.ts'
import { PageConnection } from './server/page_connection.ts'
import { createInvitationFile, publishAddress } from './server/running_core.ts'
import { SharedContentInbox } from './server/shared_content_inbox.ts'
import { Uploads } from './server/uploads.ts'
import type { ServiceLocator } from './service_locator.ts'
import { KeyValueStore } from './settings/key_value_store.ts'
import { SecretStore } from './settings/secret_store.ts'
import { setupLocator } from './setup_locator.ts'
import { DriveAuthorization } from './sync/authorization/drive_authorization.ts'
import { scheduleSyncs } from './sync/schedule_syncs.ts'
import { HomeWidgets } from './widgets/home_widgets.ts'
import { MoodImageHelper } from './widgets/mood_picture_copies.ts'

const builtPage = join(import.meta.dirname, '../app')
const buildStamp = join(import.meta.dirname, '../.built')

/** Ports that are tried if the user hasn't chosen one. The order is fixed, so that bookmarks keep working. */
const usualPorts = [7310, 7311, 7312, 7313, 0]

async function main(): Promise<void> {
  LogHelper.setupLogger((_, text) => process.stderr.write(`${text}\n`))
  const environment = readEnvironment(process.env)
  if (environment.clockStart) startClockAt(environment.clockStart)
  const build = existsSync(buildStamp) ? readFileSync(buildStamp, 'utf8') : ''
  const runningDiary = await acquireDiary(environment.home)
  if (runningDiary) {
    // A core of another app version is still running. The page would already be the new version, and would call functions that
    // the old core doesn't have.
    if (runningDiary.build !== build) throw new Error('Another version of it is running. End that one first.')
    return announce(runningDiary.address, environment)
  }

  // Turns off the cache of sharp, which would hold up to 50 MB of decoded pictures. Each picture is only scaled once.
  sharp.cache(false)
  // An SVG can be made to take hours, and would block a thread that also reads files. So only a process of its own opens it: see
  // `drawSvg`.
  sharp.block({ operation: ['VipsForeignLoadSvg'] })
  const locator = await setupLocator(environment)
  const errorLog = locator.get(ErrorLog)
  process.on('uncaughtException', (error) => errorLog.report(error, error.stack, true))
  process.on('unhandledRejection', (error) => errorLog.report(error, (error as Error)?.stack))

  const settings = locator.get(KeyValueStore)
  // The page calls `device.initPrivacy` only when the user agrees to the privacy notice. On later starts the core does the same
  // here.
  if (settings.record('diary_preference')?.agreePrivacy) initAfterConsent(locator)

  const server = await createServer(locator, build)
  const accessControl = await listen(server, environment.port, locator.get(SecretStore).get('diary_key'))
  locator.get(WebAuthnKeys).setPageUrl(accessControl.address)
  publishAddress(environment.home, { address: accessControl.address, build })
  announce(accessControl.address, environment)

  // Must run after the page has been started and before the first sync: damage must be repaired before other devices receive
  // anything.
  setTimeout(() => void repairDatabaseIfDamaged(locator).catch(() => {}), 2000).unref()
  locator.get(DailyCopy).begin()
  void locator
    .get(NewPhotoConverter)
    .resume()
    .catch(() => {})
  scheduleSyncs(locator)
  // Deletes unfinished temporary files. If a folder disappears meanwhile, this fails and the next start deletes the rest.
  removeDrafts(environment.home, { recursive: true }).catch(() => {})

  const end = async () => {
    server.close()
    await locator.getIfCreated(Jobs)?.end()
    locator.getIfCreated(AppDb)?.close()
    await settings.flushed()
    releaseDiary()
  }
  const quit = () => end().then(() => process.exit(0), fail('The last settings could not be saved'))
  // SIGHUP comes when the terminal in which the app was started is closed.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.once(signal, quit)
}

async function createServer(locator: ServiceLocator, build: string): Promise<HttpServer> {
  const connection = new PageConnection(createApi(locator, build), locator.get(DiaryLock), (error, call) => {
    locator.get(ErrorLog).report(`${call}: ${error}`, error.stack)
  })
  locator.get(PageEventBus).onEvent((event, value) => connection.sendEvent(event, value))
  const uploads = new Uploads(locator.get(PathHelper))
  const shares = locator.get(SharedContentInbox)
  const deleteOldFiles = () => {
    // Uploads are in the same folder as files that another app has shared. So nothing is deleted until the page has fetched the
    // shared files.
    if (shares.waiting.files.length === 0) void uploads.clear()
    void locator.get(Thumbnails).clear()
  }
  deleteOldFiles()
  // Deletes old files every day, because the core may run for months.
  setInterval(deleteOldFiles, aDay).unref()
  locator
    .get(MoodImageHelper)
    .initializeMoodImages(builtPage)
    .catch(() => {})
  return new HttpServer({
    secret: await accessSecret(locator.get(SecretStore)),
    pageFolder: builtPage,
    connection,
    uploads,
    recordings: locator.get(Recordings),
    sandboxedPages: locator.get(SandboxedPageServer),
    files: locator.get(StoredPathResolver),
    folders: locator.get(DataFolders),
    displayFiles: locator.get(DisplayFileResolver),
    thumbnails: locator.get(Thumbnails),
    photos: locator.get(PhotoLibraryReader),
    lock: locator.get(DiaryLock),
    driveAuthorization: locator.get(DriveAuthorization),
    shares,
    settings: locator.get(KeyValueStore),
    widgets: locator.get(HomeWidgets),
  })
}

function announce(address: string, { home, openBrowser }: Environment): void {
  process.stdout.write(`ready ${address}\n`)
  // On a computer without a browser this fails, but the address has been printed.
  if (openBrowser) FileOpenHelper.openFile(createInvitationFile(home, address)).catch(() => {})
}

/**
 * Returns the secret from which the keys of browsers are derived. It is only created once, so that a browser that has opened
 * the diary before can do so again.
 */
async function accessSecret(secrets: SecretStore): Promise<string> {
  const existingSecret = secrets.get('access_secret')
  if (existingSecret) return existingSecret
  const secret = AccessControl.newSecret()
  await secrets.put('access_secret', secret)
  return secret
}

/**
 * Starts the server on the first free port. `earlierKey` is the key that earlier app versions gave to browsers. It is only
 * accepted on the first of the possible ports.
 */
async function listen(
  server: HttpServer,
  chosen: number | undefined,
  earlierKey?: string,
): Promise<AccessControl> {
  const ports = chosen === undefined ? usualPorts : [chosen]
  for (const port of ports) {
    try {
      return await server.listen(port, port > 0 && port === ports[0] ? earlierKey : undefined)
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    }
  }
  throw new Error(`Port ${chosen} is in use by another program. Choose another one with PORT=…`)
}

function fail(what: string): (error: Error) => void {
  return ({ message }) => {
    process.stderr.write(`${what}: ${message}\n`)
    process.exit(1)
  }
}

main().catch(fail('The diary could not start'))
