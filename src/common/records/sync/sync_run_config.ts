import { boolean, integer, nested, oneOf, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'
import { SarnicBaiduAuth } from './baidu_account.ts'

const common = {
  /** Name of this device, in the form in which the names of database snapshots contain it. */
  deviceName: text(),
  /** Text with which the names of all database snapshots begin. */
  dbFilePrefix: text(),
  /** Folder for database snapshots. `mediaDir` is the folder for media. Both are paths, or file ids on Aliyun Drive. */
  rootDir: text(),
  mediaDir: text(),
  /**
   * Whether to ignore all database snapshots with the name of this device. Otherwise unknown ones are merged, because they may
   * come from another device with the same name.
   */
  filterSelf: boolean(),
}

/**
 * Configuration of one sync run, with everything that the run needs to know. `runtimeType` tells the six kinds of
 * configurations apart.
 */
export const SyncConfig = {
  local: record('SyncConfig.local', {
    ...common,
    /** Whether the diary has been synced with the chosen local folder before. */
    isKnown: boolean().default(false),
    runtimeType: oneOf(['local']).default('local'),
  }),

  localNetwork: record('SyncConfig.localNetwork', {
    ...common,
    serverPort: integer(),
    scanPort: integer(),
    timeoutSeconds: integer(),
    runtimeType: oneOf(['localNetwork']).default('localNetwork'),
  }),

  aDrive: record('SyncConfig.aDrive', {
    ...common,
    clientId: text(),
    clientSecret: secret(),
    redirectUri: text(),
    accessToken: secret(),
    refreshToken: secret(),
    expiresIn: integer<Instant>(),
    driverId: text(),
    dataRootId: text(),
    mediaId: text(),
    codeChallenge: secret(),
    runtimeType: oneOf(['aDrive']).default('aDrive'),
  }),

  webDav: record('SyncConfig.webDav', {
    ...common,
    url: text(),
    user: text(),
    password: secret(),
    /** Whether the diary has been synced with a WebDAV server before, so that the settings are probably right. */
    isKnown: boolean().default(false),
    runtimeType: oneOf(['webDav']).default('webDav'),
  }),

  iCloud: record('SyncConfig.iCloud', {
    ...common,
    containerId: text(),
    runtimeType: oneOf(['iCloud']).default('iCloud'),
  }),

  baidu: record('SyncConfig.baidu', {
    ...common,
    appId: text(),
    appSecret: secret(),
    vipType: integer(),
    redirectUri: text(),
    auth: nested(SarnicBaiduAuth).nullable(),
    runtimeType: oneOf(['baidu']).default('baidu'),
  }),
}

export type LocalSyncConfig = ReturnType<typeof SyncConfig.local.of>
export type LocalNetworkSyncConfig = ReturnType<typeof SyncConfig.localNetwork.of>
export type ADriveSyncConfig = ReturnType<typeof SyncConfig.aDrive.of>
export type WebDavSyncConfig = ReturnType<typeof SyncConfig.webDav.of>
export type ICloudSyncConfig = ReturnType<typeof SyncConfig.iCloud.of>
export type BaiduSyncConfig = ReturnType<typeof SyncConfig.baidu.of>

export type SyncConfig =
  | LocalSyncConfig
  | LocalNetworkSyncConfig
  | ADriveSyncConfig
  | WebDavSyncConfig
  | ICloudSyncConfig
  | BaiduSyncConfig

export type SyncRemoteType = SyncConfig['runtimeType']
