import type { Instant } from '#common/time/instant.ts'
import { SyncPreference } from './sync_preference.ts'
import { SyncConfig } from './sync_run_config.ts'
import type { SyncType } from './sync_type.ts'
import type { WebDAVInfo } from './web_dav_info.ts'

/** The app's registration with other services. These are settings of the build, not of the user. */
export interface AppCredentials {
  readonly baiduAppKey: string
  readonly baiduSecretKey: string
  readonly baiduHost: string
  /** Baidu's hosts for authorization and for uploads. */
  readonly baiduOpenHost: string
  readonly baiduUploadHost: string
  readonly aliYunHost: string
  readonly aliYunClientId: string
  readonly aliYunClientSecret: string
  /** 62 letters and digits. The same text is used to request an authorization code and to exchange it. */
  readonly aliYunCodeVerifier: string
  readonly iCloudContainerId: string
  /** Address to which the services send the user back, without a query. */
  readonly returnLink: string
  /** Encrypts the snapshots. It must be the same on all devices, or they couldn't read each other's snapshots. */
  readonly archivePassword: string
  /** A WebDAV server that accepts only a few requests. */
  readonly jianGuoYunHost: string
}

interface SyncSources {
  readonly preference: SyncPreference
  readonly webDav: WebDAVInfo
  readonly deviceModel: string
  readonly keys: AppCredentials
}

/**
 * Returns the configuration of a sync run. Never fails: without an account the values are empty, and the run itself rejects
 * them.
 */
export async function toSyncConfig(type: SyncType, sources: SyncSources): Promise<SyncConfig> {
  const { preference, webDav, deviceModel, keys } = sources
  const common = {
    deviceName: toFileNamePart(await SyncPreference.syncDeviceName(preference, deviceModel)),
    dbFilePrefix: 'CalvorinDiary',
  }
  const serverFolders = { rootDir: 'VomoDiary/Data', mediaDir: 'VomoDiary/Data/Image' }

  switch (type) {
    case 'iCloud':
      return SyncConfig.iCloud.of({
        ...common,
        ...serverFolders,
        filterSelf: preference.iCloudFilterSelfDevice,
        containerId: keys.iCloudContainerId,
      })
    case 'webDav':
      return SyncConfig.webDav.of({
        ...common,
        ...serverFolders,
        filterSelf: preference.webDAVFilterSelfDevice,
        url: webDav.url,
        user: webDav.user,
        password: webDav.password,
      })
    case 'local': {
      // Without a chosen folder the path must stay empty. "/Data" would be in the root of the file system.
      const rootDir = preference.localSyncDir && `${preference.localSyncDir}/Data`
      return SyncConfig.local.of({
        ...common,
        rootDir,
        mediaDir: rootDir && `${rootDir}/Image`,
        filterSelf: false,
        isKnown: preference.localSyncTime > 0,
      })
    }
    case 'aliYunDriver': {
      const account = preference.aliSyncConfig
      const rootDir = account?.rootDirId ?? ''
      const mediaDir = account?.mediaDirId ?? ''
      return SyncConfig.aDrive.of({
        ...common,
        rootDir,
        mediaDir,
        filterSelf: preference.aliYunFilterSelfDevice,
        clientId: keys.aliYunClientId,
        clientSecret: keys.aliYunClientSecret,
        redirectUri: `${keys.returnLink}?method=aliAuth`,
        accessToken: account?.accessToken ?? '',
        refreshToken: account?.refreshToken ?? '',
        expiresIn: account?.expiresIn ?? (0 as Instant),
        driverId: account?.driverId ?? '',
        dataRootId: rootDir,
        mediaId: mediaDir,
        codeChallenge: keys.aliYunCodeVerifier,
      })
    }
    case 'baiduDriver':
      return SyncConfig.baidu.of({
        ...common,
        rootDir: '/Calvorin日记',
        mediaDir: '/Calvorin日记/Medias',
        filterSelf: preference.baiduFilterSelfDevice,
        appId: keys.baiduAppKey,
        appSecret: keys.baiduSecretKey,
        vipType: 0,
        redirectUri: `${keys.returnLink}?method=baiduAuth`,
        auth: preference.baiDuSyncConfig,
      })
    case 'localSend':
      return SyncConfig.localNetwork.of({
        ...common,
        rootDir: '',
        mediaDir: '',
        filterSelf: false,
        serverPort: 45999,
        scanPort: 45998,
        timeoutSeconds: 30,
      })
  }
}

/**
 * Removes characters that names of snapshots can't contain: "_" separates their parts, and "/" would lead into another folder.
 */
const toFileNamePart = (deviceName: string) =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be in a name
  deviceName.normalize().replace(/ |%20|[_/\\\u0000-\u001f\u007f]/g, '')
