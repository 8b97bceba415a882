import type { Millis } from '#common/time/millis.ts'
import { SyncConfig } from './sync_config.ts'
import { SyncPreference } from './sync_preference.ts'
import type { SyncType } from './sync_type.ts'
import type { WebDAVInfo } from './web_dav_info.ts'

/** How the diary is registered with outside services: settings of the build, never of the person. */
export interface ServiceKeys {
  readonly baiduAppKey: string
  readonly baiduSecretKey: string
  readonly baiduHost: string
  /** Where Baidu lets the diary in, and where it takes files. */
  readonly baiduOpenHost: string
  readonly baiduUploadHost: string
  readonly aliYunHost: string
  readonly aliYunClientId: string
  readonly aliYunClientSecret: string
  /** 62 letters and digits, the same for asking and for exchanging. */
  readonly aliYunCodeVerifier: string
  readonly iCloudContainerId: string
  /** Where the services send the person back to, without a query. */
  readonly returnLink: string
  /** Seals the snapshots: the same everywhere, or devices could not read each other's. */
  readonly archivePassword: string
  /** A WebDAV server that takes few requests. */
  readonly jianGuoYunHost: string
}

export interface SyncSources {
  readonly preference: SyncPreference
  readonly webDav: WebDAVInfo
  readonly deviceModel: string
  readonly keys: ServiceKeys
}

/**
 * What a run of the sync goes by. It never fails: without an account the values are empty, and the run itself refuses
 * them.
 */
export async function toSyncConfig(type: SyncType, sources: SyncSources): Promise<SyncConfig> {
  const { preference, webDav, deviceModel, keys } = sources
  const common = {
    deviceName: inFileNames(await SyncPreference.syncDeviceName(preference, deviceModel)),
    dbFilePrefix: 'CalvorinDiary',
  }
  const onServer = { rootDir: 'VomoDiary/Data', mediaDir: 'VomoDiary/Data/Image' }

  switch (type) {
    case 'iCloud':
      return SyncConfig.iCloud.of({
        ...common,
        ...onServer,
        filterSelf: preference.iCloudFilterSelfDevice,
        containerId: keys.iCloudContainerId,
      })
    case 'webDav':
      return SyncConfig.webDav.of({
        ...common,
        ...onServer,
        filterSelf: preference.webDAVFilterSelfDevice,
        url: webDav.url,
        user: webDav.user,
        password: webDav.password,
      })
    case 'local': {
      // Without a chosen folder there is none: "/Data" would lie beside the system's own.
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
        expiresIn: account?.expiresIn ?? (0 as Millis),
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

/** Snapshots have the device's name between "_" in theirs, and a "/" would lead into another folder. */
const inFileNames = (deviceName: string) =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be in a name
  deviceName.normalize().replace(/ |%20|[_/\\\u0000-\u001f\u007f]/g, '')
