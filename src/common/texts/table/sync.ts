import type { TextTable } from '#common/texts/text_table.ts'

/** Texts about the state, results and errors of a sync. */
export const syncTexts = {
  // Sync services. Some of the sentences below begin with these names.
  syncServiceICloud: { en: 'iCloud', zh: 'iCloud' },
  syncServiceWebDav: { en: 'WebDAV', zh: 'WebDAV' },
  syncServiceAliYun: { en: 'Aliyun Drive', zh: '阿里云盘' },
  syncServiceBaidu: { en: 'Baidu Netdisk', zh: '百度网盘' },
  syncServiceLocal: { en: 'Local sync', zh: '本地备份' },
  syncServiceLan: { en: 'LAN sync', zh: '局域网同步' },

  // State of the sync
  syncStatus: { en: 'Sync status', zh: '同步状态' },
  syncing: { en: 'Syncing', zh: '同步中' },
  syncSuccess: { en: 'Sync success', zh: '同步成功' },
  syncFail: { en: 'Sync fail', zh: '同步失败' },
  lastSyncTime: { en: 'Last sync time', zh: '上次同步时间' },
  notSyncBefore: { en: 'Not been synchronized', zh: '尚未同步' },
  syncLogTitle: { en: 'Sync log', zh: '同步日志' },
  commonSolutions: { en: 'Common solutions', zh: '常见解决办法' },
  checkNetworkConnection: {
    en: 'Check whether the network connection is working',
    zh: '检查网络连接是否正常',
  },
  checkSyncConfig: { en: 'Confirm the sync configuration is correct', zh: '确认同步配置是否正确' },
  checkCloudService: { en: 'Check whether the cloud service is available', zh: '检查云服务是否可用' },
  viewSyncLog: { en: 'View sync log', zh: '查看同步日志' },
  reconfigureAction: { en: 'Reconfigure', zh: '重新配置' },
  syncAgain: { en: 'Sync again', zh: '再次同步' },

  // Reminder to set up a sync
  noSyncMethodDetected: { en: 'No sync method detected', zh: '未检测到同步方式' },
  noSyncMethodConfiguredHint: {
    en: "You haven't set up a sync method yet, so data sync is unavailable.\n\nPlease go to Settings > Data Management to choose and configure a sync method to keep your data safe.",
    zh: '您还没有设置同步方式，无法进行数据同步。\n\n请前往设置-数据管理页面，选择并配置同步方式，以保障数据安全。',
  },
  syncSetupReminderLongBody: {
    en: "Thanks for using Calvorin Diary — you've saved many memories here.\nData stays on device by default, but sync is not set up yet. For safety, learn about and enable sync so you can recover data if the app is removed or you change devices.",
    zh: '感谢使用Calvorin日记，您在Calvorin日记中已经留下许多美好回忆。\nCalvorin日记是一款本地数据存储的日记软件，但是检测到您还没有配置同步方式，为了您的数据安全，建议您去了解并设置同步方式，这样即使不小心删了APP或者换设备，也能轻松找回数据。',
  },
  goToSyncSettings: { en: 'Open settings', zh: '去设置' },
  maybeLater: { en: 'Later', zh: '稍后' },
  understoodDoNotRemindAgain: { en: "Got it, don't ask again", zh: '不再提醒' },

  // Why a sync can't start or be switched on, and results of a sync, repair, check or pairing
  configureSyncMethodFirst: { en: 'Configure a sync method first', zh: '请先设置同步方式' },
  enableCurrentSyncMethodFirst: { en: 'Enable your sync method first', zh: '请先开启同步方式' },
  selectLocalFolderFirstToast: { en: 'Select a local folder first', zh: '请先选择本地文件夹' },
  pickLocalFolderForSyncFirst: {
    en: 'Choose a local folder for sync first',
    zh: '请先选择用于同步的本地文件夹',
  },
  otherSyncAlreadyEnabled: {
    en: 'Another sync method is already enabled',
    zh: '请先关闭已开启的其他同步方式',
  },
  checkNetwork: { en: 'Plz check network', zh: '请检查网络' },
  syncingInProgressEllipsis: { en: 'Syncing…', zh: '正在同步...' },
  syncAlreadyRunningToast: { en: 'Sync already in progress', zh: '同步正在进行中' },
  backupSuccess: { en: 'Backup success', zh: '备份成功' },
  restoreSuccess: { en: 'Restore success', zh: '还原成功' },
  nothingToRestore: {
    en: 'No diary to restore was found there. If you have backed one up, check the sync configuration.',
    zh: '没有找到可还原的日记。如已备份过，请检查同步配置。',
  },
  repairSuccessReopenImagePage: {
    en: 'Repair done; reopen image-related screens',
    zh: '修复完成，请重新打开显示图片的页面',
  },
  repairFailedMessage: { en: 'Repair failed{0}', zh: '修复失败{0}' },
  configLooksGood: { en: 'Configuration OK', zh: '配置正常' },
  configOrNetworkIssue: { en: 'Config or network issue{0}', zh: '配置或网络异常{0}' },
  pairingSuccessToast: { en: 'Paired', zh: '配对成功' },
  pairingDeniedToast: { en: 'Pairing declined', zh: '配对已拒绝' },
  pairingRequestFailedWithError: { en: 'Pairing request failed: {0}', zh: '处理配对请求失败：{0}' },

  // Errors during a sync
  syncConfigExpiredTitle: { en: 'Sync configuration invalid', zh: '同步配置已失效' },
  invalidSyncConfigGeneric: { en: 'Invalid sync configuration', zh: '同步配置无效' },
  invalidICloudConfig: { en: 'Invalid iCloud configuration', zh: 'iCloud配置无效' },
  invalidWebDavConfig: { en: 'Invalid WebDAV configuration', zh: 'WebDAV配置无效' },
  invalidAliYunConfig: { en: 'Invalid Aliyun Drive configuration', zh: '阿里云盘配置无效' },
  invalidBaiduConfig: { en: 'Invalid Baidu Netdisk configuration', zh: '百度网盘配置无效' },
  aliYunReauthorizeRequired: {
    en: 'Aliyun Drive authorization expired. Reconfigure Aliyun sync.',
    zh: '阿里云盘授权已失效，请重新配置阿里云盘同步',
  },
  networkConnectionFailedCheck: {
    en: 'Network connection failed. Check settings.',
    zh: '网络连接失败，请检查网络设置',
  },
  networkConnTimeoutCheckSettings: {
    en: 'Connection timed out. Check network settings.',
    zh: '连接超时，请检查网络设置',
  },
  dataReceiveTimeoutRetry: { en: 'Receive timed out. Try again later.', zh: '数据接收超时，请稍后重试' },
  webDavServerConnectionFailed: {
    en: 'Cannot reach WebDAV server. Check address and network.',
    zh: '无法连接WebDAV服务器，请检查地址与网络',
  },
  syncFailedPleaseRetryLater: { en: 'Sync failed. Try again later.', zh: '同步失败，请稍后重试' },
  syncAuthExpiredWithPath: { en: '{0} authorization expired. {1}', zh: '{0}授权已失效，{1}' },
  syncPermissionDeniedWithPath: { en: '{0} permission denied. {1}', zh: '{0}权限不足，{1}' },
  syncServiceUnavailableWithPath: { en: '{0} unavailable. {1}', zh: '{0}服务不可用，{1}' },
  syncRequestFailedCodeWithPath: {
    en: '{0} request failed (code: {1}). {2}',
    zh: '{0}请求失败 (错误码: {1})，{2}',
  },
  syncServerErrorRetry: { en: '{0} server error. Try again later.', zh: '{0}服务器内部错误，请稍后重试' },
  webDavAddressWrongWithPath: { en: 'WebDAV address may be wrong. {0}', zh: 'WebDAV服务器地址有误，{0}' },
  webDavAccountWrongWithPath: {
    en: 'WebDAV user or password is wrong. {0}',
    zh: 'WebDAV用户名或密码有误，{0}',
  },

  syncFolderIsMissing: {
    en: 'The folder for your copies is not there. Is its drive connected?',
    zh: '找不到备份文件夹，请检查它所在的磁盘是否已连接',
  },
  syncFolderIsEmpty: {
    en: 'The folder for your copies is empty. Is its drive connected? To begin anew there, choose the folder again.',
    zh: '备份文件夹是空的，请检查它所在的磁盘是否已连接。如要在那里重新开始备份，请再次选择该文件夹',
  },
  syncFolderLeadsOut: {
    en: 'A link in the folder for your copies leads out of it. Replace it by a real folder, or choose another place.',
    zh: '备份文件夹中有指向别处的链接。请换成真正的文件夹，或选择其他位置',
  },
  webDavLeadsToHttp: {
    en: 'This server leads from https to http, where others can read your password and your diary. Correct its address.',
    zh: '服务器将https地址转到了http，密码和日记会被他人看到，请检查服务器地址',
  },
  webDavFolderIsMissing: {
    en: 'The folder in the WebDAV address is not there. Create it on the server, or correct the address.',
    zh: 'WebDAV地址中的文件夹不存在，请先在服务器上新建，或检查地址',
  },
  webDavPortIsReserved: {
    en: 'The port in the WebDAV address is reserved for other services. Choose another one on the server.',
    zh: 'WebDAV地址中的端口为其他服务保留，请在服务器上换一个端口',
  },
  webDavAddressLacksHttp: {
    en: 'The WebDAV address must begin with https:// or http://.',
    zh: 'WebDAV地址须以https://或http://开头',
  },
  serverCertificateUntrusted: {
    en: 'This device doesn’t trust the server’s certificate. It may have expired, or belong to another address.',
    zh: '本设备不信任服务器的证书，证书可能已过期，或不属于该地址',
  },

  syncFailedBecause: { en: 'Sync failed: {0}', zh: '同步失败：{0}' },
  syncInvalidBecause: { en: '{0}. {1}', zh: '{0}。{1}' },
  syncFilesLeft: {
    en: '{0} {0|photo or other file is|photos or other files are} still to be transferred. The next sync goes on with them.',
    zh: '还有{0}个照片或其他文件未能传输，下次同步时会继续',
  },
  syncFilesLeftBecause: {
    en: '{0} {0|photo or other file|photos or other files} could not be transferred. {1}',
    zh: '有{0}个照片或其他文件未能传输。{1}',
  },
  serverRefusesLargeFiles: {
    en: 'The server refuses files of this size. Raise its limit for uploads.',
    zh: '服务器拒绝接收这么大的文件，请提高其上传大小限制',
  },
  syncFileIsNotThere: { en: 'This file is not there', zh: '同步位置没有这个文件' },
  syncPlaceIsFull: { en: '{0} has no space left. Make room there.', zh: '{0}空间不足，请清理后重试' },
  syncPlaceIsBusy: { en: '{0} is busy. Try again later.', zh: '{0}请求过于频繁，请稍后重试' },
  syncSnapshotIsDamaged: {
    en: 'A backup is damaged. Sync again on the device that made it.',
    zh: '备份文件已损坏，请在生成它的设备上重新同步',
  },
  syncSnapshotIsIncomplete: {
    en: "Another device's backup has not arrived completely yet. The next sync merges it.",
    zh: '其他设备的备份尚未完整到达，下次同步时会继续',
  },
  syncSnapshotIsNewer: {
    en: 'Another device has a newer version of the diary. Update this one.',
    zh: '其他设备的日记版本更新，请先更新本设备的日记',
  },

  // Where the user can correct the settings of a sync service. The error messages above end with these texts.
  pathHintICloud: {
    en: 'Go to Settings - Data management - iCloud sync to check configuration',
    zh: '请在设置-数据管理-iCloud同步中检查配置',
  },
  pathHintWebDav: {
    en: 'Go to Settings - Data management - WebDAV sync to check configuration',
    zh: '请在设置-数据管理-WebDAV同步中检查配置',
  },
  pathHintAliYun: {
    en: 'Go to Settings - Data management - Aliyun Drive sync to re-authorize',
    zh: '请在设置-数据管理-阿里云盘同步中重新授权',
  },
  pathHintBaidu: {
    en: 'Go to Settings - Data management - Baidu Netdisk sync to re-authorize',
    zh: '请在设置-数据管理-百度网盘同步中重新授权',
  },
  pathHintLocal: {
    en: 'Go to Settings - Data management - Local Backup to check configuration',
    zh: '请在设置-数据管理-本地备份中检查配置',
  },
  pathHintLan: { en: 'Check your LAN connection', zh: '请检查局域网连接' },
} as const satisfies TextTable
