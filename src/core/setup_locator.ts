/*
 * Builds the object graph of one core. It first opens the stores that need the disk, one after
 * another, then hands factories to a service locator, which other code asks for a class to get its
 * service. Most factories look up what they need only when they run, so their order rarely
 * matters. Some helpers look up services at once, though, and must be called after these are
 * registered. Settings, event bus and secrets are single instances that nearly everything here
 * shares.
 */
import { join } from 'node:path'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { addDatabaseToLocator } from './db/add_database_to_locator.ts'
import { AppDb } from './db/app_db.ts'
import { DailyCopy } from './db/rescue/daily_copy.ts'
import { ThisDeviceFacts } from './device/this_device_facts.ts'
import { PhotoLibraryReader } from './device_photos/photo_library_reader.ts'
import type { Environment } from './environment.ts'
import { ErrorLog } from './errors/error_log.ts'
import { UsageLog } from './errors/usage_log.ts'
import { AllowedPaths } from './files/allowed_paths.ts'
import { PathHelper } from './files/app_folder_paths.ts'
import { DataFolders } from './files/data_folders.ts'
import { NewFileNames } from './files/new_file_names.ts'
import { StoredPathResolver } from './files/stored_path_resolver.ts'
import { ImportJobs } from './import/import_jobs.ts'
import { Jobs } from './jobs/jobs.ts'
import { SandboxedPageServer } from './links/sandboxed_page_server.ts'
import { DiaryLock } from './lock/diary_lock.ts'
import { PasscodeThrottle } from './lock/passcode_throttle.ts'
import { repairStoredLock } from './lock/repair_stored_lock.ts'
import { WebAuthnKeys } from './lock/web_authn_keys.ts'
import { ChosenMediaRecordFactory } from './media/chosen_media_record_factory.ts'
import { NewPhotoConverter } from './media/new_photo_converter.ts'
import { addNearbySyncToLocator } from './nearby/add_nearby_sync_to_locator.ts'
import { PageEventBus } from './page_event_bus.ts'
import { ImageCompressHelper } from './pictures/compressed_copy_cache.ts'
import { DisplayFileResolver } from './pictures/display_file_resolver.ts'
import { HeicJpgDisplayCache } from './pictures/heic_jpg_display_cache.ts'
import { Thumbnails } from './pictures/thumbnails.ts'
import { AddressFinder } from './places/address_finder.ts'
import { DeviceId } from './publisher_servers/device_id.ts'
import { PublisherClient } from './publisher_servers/publisher_client.ts'
import { Recordings } from './recordings/recordings.ts'
import { MediaCopier } from './save_to_device/media_copier.ts'
import { SharedContentInbox } from './server/shared_content_inbox.ts'
import { ServiceLocator } from './service_locator.ts'
import { applyLanguageSetting } from './settings/apply_language_setting.ts'
import { KeyValueStore } from './settings/key_value_store.ts'
import { ButtonConfigManager } from './settings/migrate_toolbar_order.ts'
import { SecretStore } from './settings/secret_store.ts'
import { readServiceKeys, type Services } from './settings/service_keys.ts'
import { addSyncToLocator } from './sync/add_sync_to_locator.ts'
import { SyncLog } from './sync/log/sync_log.ts'
import { MoodImageHelper } from './widgets/mood_picture_copies.ts'
import { registerWidgetUpdates } from './widgets/register_widget_updates.ts'

/**
 * Registers all long-lived services of one core. Resolves when the settings and other data are loaded that services read
 * synchronously.
 */
export async function setupLocator({
  home,
  album,
  services = readServiceKeys({}),
}: Pick<Environment, 'home' | 'album'> & Partial<Environment>): Promise<ServiceLocator> {
  const locator = new ServiceLocator()
  const paths = new PathHelper(home)
  // This folder holds the secrets, the settings, the usage log and the daily copy of the database.
  const support = await paths.appSupportPath()

  // The secrets must be open before the settings, which put tokens and passwords there and join
  // them to their records again.
  const secrets = await SecretStore.open(join(support, 'secrets.json'))
  const settings = await KeyValueStore.open(join(support, 'preferences.json'), secrets)
  applyLanguageSetting(settings)
  // Runs at every start, but does nothing once the old setting is gone or the new one exists. It
  // comes before the listener below is added, so the page gets no events about this conversion.
  ButtonConfigManager.initialize(settings)
  const deviceKeys = new WebAuthnKeys(secrets)
  // Setup doesn't wait for this, so the repair may still be going on when the locator is returned.
  void repairStoredLock(settings, secrets, deviceKeys)
  const eventBus = new PageEventBus()
  settings.onChanged((key, value, by) => {
    // Only reports changes by the core. The page knows its own changes, and an echo could arrive late and overwrite a newer
    // one.
    if (by === 'core') eventBus.emit('settingChanged', { key, value })
  })
  const thisDevice = new ThisDeviceFacts()
  const folders = await DataFolders.open(paths)
  const database = await paths.localDbPath()
  // The support folder with the settings and secrets is not among these roots. The database file
  // is passed separately.
  const roots = [folders.dataRoot, folders.cacheRoot, await paths.appTmpPath()]
  const allowed = new AllowedPaths(roots, database)
  const shares = await SharedContentInbox.open(paths)
  const usage = new UsageLog(join(support, 'usage.txt'))

  // The factories that only return a variable hand out the instance made above. Creating a second
  // one, for example of the settings, would give two stores that write the same file without
  // knowing of each other.
  locator.registerLazySingleton(PageEventBus, () => eventBus)
  locator.registerLazySingleton(PathHelper, () => paths)
  locator.registerLazySingleton(KeyValueStore, () => settings)
  locator.registerLazySingleton(SecretStore, () => secrets)
  locator.registerLazySingleton(WebAuthnKeys, () => deviceKeys)
  // The lock gets the same `deviceKeys` that the repair above works with, and the throttle keeps
  // its state in the secrets rather than in the settings.
  locator.registerLazySingleton(
    DiaryLock,
    () => new DiaryLock(settings, deviceKeys, new PasscodeThrottle(secrets)),
  )
  locator.registerLazySingleton(ThisDeviceFacts, () => thisDevice)
  locator.registerLazySingleton(DataFolders, () => folders)
  locator.registerLazySingleton(AllowedPaths, () => allowed)
  locator.registerLazySingleton(StoredPathResolver, () => new StoredPathResolver(folders, allowed))
  locator.registerLazySingleton(UsageLog, () => usage)
  locator.registerLazySingleton(ErrorLog, () => new ErrorLog(folders.dataRoot, usage))
  // The error log is looked up when `Jobs` is made, and then used for each failed job. Anything
  // can be thrown in JavaScript, even null, hence the `?.`: without an `Error` the stack is simply
  // undefined.
  locator.registerLazySingleton(Jobs, () => {
    const errorLog = locator.get(ErrorLog)
    return new Jobs(eventBus, (error) => errorLog.report(error, (error as Error)?.stack))
  })
  locator.registerLazySingleton(NewFileNames, () => new NewFileNames(thisDevice, folders))
  locator.registerLazySingleton(SandboxedPageServer, () => new SandboxedPageServer())
  // Unless the caller passes `services`, these are the defaults of `services.json`, as
  // `readServiceKeys({})` sees no environment variables.
  locator.registerLazySingleton(AddressFinder, () => new AddressFinder(services))
  locator.registerLazySingleton(SharedContentInbox, () => shares)
  // `NewFileNames` is looked up inside the factory, so it only has to be registered by the time
  // somebody asks for `Recordings`.
  locator.registerLazySingleton(Recordings, () => new Recordings(paths, locator.get(NewFileNames), settings))
  locator.registerLazySingleton(MediaCopier, () => new MediaCopier(album, locator.get(StoredPathResolver)))
  // The daily copy of the database is stored outside the data root, so that it survives if that folder is lost.
  addDatabaseToLocator(locator, database, join(support, 'db.copy.sqlite'))
  // Looks up `DataFolders` immediately, so it can't move above that registration.
  registerPictures(locator)
  locator.registerLazySingleton(PhotoLibraryReader, () => new PhotoLibraryReader(album))
  registerMedia(locator)
  addSyncToLocator(locator, services)
  addNearbySyncToLocator(locator)
  // Looks up the settings, the device facts and the error log immediately, so all three must be
  // registered by now.
  registerNetwork(locator, services)
  registerImport(locator)
  registerWidgetUpdates(locator)
  return locator
}

function registerNetwork(locator: ServiceLocator, services: Services): void {
  const settings = locator.get(KeyValueStore)
  // Made during setup and not in the factory, which therefore captures this one instance. This
  // also creates the error log already at startup.
  const deviceId = new DeviceId(settings, locator.get(ThisDeviceFacts), locator.get(ErrorLog))
  locator.registerLazySingleton(PublisherClient, () => new PublisherClient(services, settings, deviceId))
}

function registerImport(locator: ServiceLocator): void {
  locator.registerLazySingleton(ImportJobs, () => {
    return new ImportJobs({
      // A function instead of the database itself: `AppDb` is looked up when an import needs it,
      // not when `ImportJobs` is made.
      db: () => locator.get(AppDb),
      log: new SyncLog((piece) => locator.get(PageEventBus).emit('importLogged', piece)),
      jobs: locator.get(Jobs),
      paths: locator.get(PathHelper),
      allowed: locator.get(AllowedPaths),
    })
  })
}

function registerMedia(locator: ServiceLocator): void {
  locator.registerLazySingleton(ChosenMediaRecordFactory, () => {
    return new ChosenMediaRecordFactory({
      allowed: locator.get(AllowedPaths),
      newFileNames: locator.get(NewFileNames),
      places: locator.get(AddressFinder),
      settings: locator.get(KeyValueStore),
    })
  })
  locator.registerLazySingleton(NewPhotoConverter, () => {
    return new NewPhotoConverter({
      errorLog: locator.get(ErrorLog),
      // Looked up on each call, like in `registerImport`, whereas the services below are looked up
      // once, when the converter is made.
      db: () => locator.get(AppDb),
      dailyCopy: locator.get(DailyCopy),
      displayFiles: locator.get(DisplayFileResolver),
      heic: locator.get(HeicJpgDisplayCache),
      paths: locator.get(PathHelper),
      settings: locator.get(KeyValueStore),
    })
  })
  // New photos can be processed as soon as their entry is saved.
  locator.get(PageEventBus).onEvent((event, change) => {
    // The event name must be tested first. Other events carry other data: `settingChanged` has a
    // key and a value but no `tables`, so reading `includes` from it would throw.
    const hasChangedMedia =
      event === 'dataChanged' && (change as DataChange).tables.includes(diaryMediaTable.sqlName)
    // The converter is looked up only here, so a start without changed media doesn't create it
    // through this listener. Whoever emits the event doesn't wait for the conversion.
    if (hasChangedMedia) void locator.get(NewPhotoConverter).processAll()
  })
}

function registerPictures(locator: ServiceLocator): void {
  const folders = locator.get(DataFolders)
  // Gives each kind of derived picture its own cache folder by name.
  const cache = (name: string) => folders.formatCompressCacheImage(name)
  locator.registerLazySingleton(MoodImageHelper, () => new MoodImageHelper(folders.imageFolder))
  locator.registerLazySingleton(Thumbnails, () => new Thumbnails(cache('Stills')))
  locator.registerLazySingleton(HeicJpgDisplayCache, () => {
    return new HeicJpgDisplayCache(cache('HeicJpg'), locator.get(ErrorLog))
  })
  locator.registerLazySingleton(ImageCompressHelper, () => {
    return new ImageCompressHelper(folders, locator.get(StoredPathResolver), locator.get(ErrorLog))
  })
  locator.registerLazySingleton(DisplayFileResolver, () => {
    // Asking for this service also creates the compressed copies, the HEIC cache and the
    // thumbnails. None of their factories may ask for `DisplayFileResolver` in turn, or creating
    // it would never end.
    const [copies, heic] = [locator.get(ImageCompressHelper), locator.get(HeicJpgDisplayCache)]
    return new DisplayFileResolver(locator.get(KeyValueStore), copies, heic, locator.get(Thumbnails))
  })
}
