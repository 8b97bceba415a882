import type { Instant } from '#common/time/instant.ts'
import { SyncPreference } from './sync_preference.ts'
import { SyncConfig } from './sync_run_config.ts'
import type { SyncType } from './sync_service_titles.ts'
import type { WebDAVInfo } from './web_dav_info.ts'

/**
 * Keys and addresses with which the app is registered at other services. They are set when the app is built, not by the user.
 */
export interface AppCredentials {
  readonly baiduAppKey: string
  readonly baiduSecretKey: string
  readonly baiduHost: string
  /** Baidu's host for authorization. */
  readonly baiduOpenHost: string
  readonly baiduUploadHost: string
  readonly aliYunHost: string
  readonly aliYunClientId: string
  readonly aliYunClientSecret: string
  /**
   * Secret text for the authorization at Aliyun Drive: 62 letters and digits. The same text is used to request an authorization
   * code and to exchange it.
   */
  readonly aliYunCodeVerifier: string
  readonly iCloudContainerId: string
  /** Address to which cloud drives send the user back after an authorization. It has no query. */
  readonly returnLink: string
  /**
   * Password that encrypts the database snapshots. It must be the same on all devices, or they couldn't read each other's
   * snapshots.
   */
  readonly archivePassword: string
  /** Host of a WebDAV server that accepts only a few requests. */
  readonly jianGuoYunHost: string
}

interface SyncSources {
  readonly preference: SyncPreference
  readonly webDav: WebDAVInfo
  readonly deviceModel: string
  readonly keys: AppCredentials
}

/**
 * Returns the configuration of a sync run. Never fails: without an account the configuration contains empty values, and the
 * sync run itself rejects them.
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
        isKnown: preference.webDAVSyncTime > 0,
      })
    case 'local': {
      // If the user hasn't chosen a folder, the path must stay empty. "/Data" would be in the root of the file system.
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
 * Removes characters from a device name that names of snapshots can't contain: "_" separates their parts, and "/" would lead
 * into another folder.
 */
const toFileNamePart = (deviceName: string) =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be in a name
  deviceName.normalize().replace(/ |%20|[_/\\\u0000-\u001f\u007f]/g, '')
