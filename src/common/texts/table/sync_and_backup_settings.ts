/*
 * Holds the English and Chinese wording for the pages where a user sets up a sync service, backs
 * up to a local folder, restores a database snapshot or opens a log. It is plain data: a key leads
 * to one en and one zh string, and no code here picks a language or fills a gap. Strings with {0}
 * or {1} are patterns that need their values put in before display. Several entries lean on each
 * other's wording, and the path hints in sync.ts spell out titles kept here, such as "Data
 * management" and "WebDAV sync", so a renamed title has to be changed there too.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * The numbers inside the texts are typed by hand. importMarkdownRememberNotes45 points to notes 4
 * and 5 of dataManagerMustReadBody (Markdown can't be re-imported as-is, export is not backup), so
 * renumbering those notes breaks the reminder; the four syncDesc texts likewise carry 1 to 4 and
 * must be shown in that order. Keep the same placeholders in both languages: in
 * logFileMetaSizeCreated {0} is the size and {1} the creation time, so "2 MB" and "10:30" give
 * "Size: 2 MB · Created: 10:30". The interval entries, from one minute to 24 hours, are labels
 * only and hold no duration to compute with. "as const" keeps keys and strings as literal types,
 * while "satisfies" checks them against TextTable without widening them.
 */
export const syncAndBackupSettingsTexts = {
  // Overview
  dataManagement: { en: 'Data management', zh: '数据管理' },
  syncNotesTitle: { en: 'Notes', zh: '注意事项' },
  syncNotesSubtitleFirstUse: { en: 'Must read before first use!!!', zh: '首次使用前必看' },
  dataManagerMustReadBody: {
    en: 'Before you start:\n\n1. Understand each sync option and its limits; tap the help icon for details.\n\n2. For multi-device use, keep the first two parts of the app version (x.x.x) the same on all devices.\n\n3. The most reliable first cross-device sync is a full backup.\n\n4. Exported Markdown is for editing elsewhere; it cannot be re-imported as-is (use full backup if needed).\n\n5. Export is NOT backup. Export is NOT backup. Export is NOT backup.\n',
    zh: '用前必看:\n\n1. 在你选择同步方式前，请务必明确自己的需求，并正确理解了你所选择的同步方式的功能与限制，详细比对点击右上角问号查看说明。\n\n2. 如果你有多设备同步的需求，请务必保证所有设备的Calvorin日记版本(x.x.x)中的前两个x是一致的。\n\n3. 首次跨设备同步的最快捷可靠的方式是完整备份。\n\n4. Calvorin日记导出的Markdown格式是为了方便在其他APP内编辑整理的功能，无法通过Calvorin日记导入功能原样导入（此时你可能需要完整备份功能）。\n\n5. 导出不是备份！！！导出不是备份！！！导出不是备份！！！\n',
  },
  moreInfoTapQuestionMark: { en: 'More info: tap the help icon', zh: '点击右上角问号，查看更多说明' },
  crossDeviceSync: { en: 'Cross-device sync', zh: '跨设备同步' },
  aliYunDriveSyncTitle: { en: 'Aliyun Drive sync', zh: '阿里云盘同步' },
  baiduNetdiskSyncTitle: { en: 'Baidu Netdisk sync', zh: '百度网盘同步' },
  webDavSync: { en: 'WebDAV sync', zh: 'WebDAV同步' },
  iCloudSync: { en: 'iCloud sync', zh: 'iCloud同步' },
  backupSectionHeader: { en: 'Backup', zh: '备份' },
  localBackup: { en: 'Local Backup', zh: '本地备份' },
  exportAndImportHeader: { en: 'Export & import', zh: '导出与导入' },
  export: { en: 'Export', zh: '导出' },
  importMarkdownRememberNotes45: { en: 'Remember notes 4 and 5 above', zh: '切记注意事项第4和第5点' },
  exportPdfTitle: { en: 'Export PDF', zh: '导出PDF' },
  importFromThirdPartyMarkdown: {
    en: 'Import from third-party apps or Markdown',
    zh: '从第三方App或Markdown导入',
  },
  experimentalSection: { en: 'Experimental', zh: '实验性功能' },
  quickDeviceSwitch: { en: 'Quick device switch', zh: '快速换机' },

  help: { en: 'Help', zh: '帮助' },

  // Settings of each sync service
  obtainAuthorization: { en: 'Get authorization', zh: '获取授权' },
  clearOAuthConfirmTitle: { en: 'Clear authorization?', zh: '确定解除授权吗？' },
  clearOAuthConfirmBody: { en: 'You can authorize again later', zh: '之后可以重新授权' },
  webDAVUrl: { en: 'Url', zh: 'WebDAV地址' },
  hintInputWebDAVUrl: { en: 'WebDAV url', zh: '请输入WebDAV地址' },
  webDAVUser: { en: 'User', zh: 'WebDAV用户' },
  hintInputWebDAVUser: { en: 'WebDAV user', zh: '请输入WebDAV用户名' },
  webDAVPassword: { en: 'Password', zh: 'WebDAV密码' },
  hintInputWebDAVPassword: { en: 'WebDAV password', zh: '请输入WebDAV密码' },
  showPassword: { en: 'Show password', zh: '显示密码' },
  hidePassword: { en: 'Hide password', zh: '隐藏密码' },
  checkSyncConfigItem: { en: 'Check configuration', zh: '检查配置' },
  syncDescFilterThisDevice: {
    en: "1. Filter this device: sync pulls from cloud then pushes. Enabling this ignores this device's uploads when pulling. Do not enable on first cloud download.",
    zh: '1. 过滤本设备：同步按顺序分为从云端端同步到本地和同步到云端。打开过滤本设备会在选择从云端同步到本地时，忽略掉本设备同步到云端的内容。请勿在首次从云端下载数据时开启此功能。',
  },
  syncDescAutoSync: {
    en: '2. Auto sync runs when the app starts or resumes from background.',
    zh: '2. 自动同步：开启以后，会在APP启动或切换前后台时触发同步。',
  },
  syncDescManualSync: {
    en: '3. Manual sync: enable the persistent sync button under Settings - Appearance - Home page to pin a sync action on the home screen.',
    zh: '3. 手动同步：可以在设置-个性化-首页-常驻同步按钮，在首页顶部固定一个同步按钮，来达到快速手动同步的目的。',
  },
  syncDescMoreInfo: { en: '4. More info: tap the help icon', zh: '4. 更多相关信息点击右上角问号查看' },
  thisDevice: { en: 'This device', zh: '本设备' },
  deviceNameLabel: { en: 'Device name', zh: '设备名称' },
  deviceNameRenameHint: {
    en: 'If you have two identical devices, rename one manually',
    zh: '如果有两台相同的设备，请手动修改其中一台的名称',
  },
  filterThisDevice: { en: 'Filter this device', zh: '过滤本设备' },
  filterThisDeviceFirstCloudDownloadHint: {
    en: 'Do not enable when downloading from the cloud for the first time',
    zh: '首次从云端下载数据时，请勿开启',
  },
  autoSync: { en: 'Auto Sync', zh: '自动同步' },
  automaticSyncOverWiFiOnly: { en: 'Automatic sync over Wi-Fi only', zh: '仅在Wi-Fi下自动同步' },
  automaticSyncNeedManyDataFlowDesc: { en: 'Images may need more data flow', zh: '图片可能消耗较多流量' },
  autoSyncIntervalTitle: { en: 'Auto sync interval', zh: '自动同步间隔' },
  autoSyncIntervalForegroundOnlyHint: {
    en: 'Only applies while the diary is running',
    zh: '仅在日记运行时生效',
  },
  perMinute: { en: 'Per minute', zh: '每1分钟' },
  perFiveMinutes: { en: 'Per 5 minutes', zh: '每5分钟' },
  perTenMinutes: { en: 'Per 10 minutes', zh: '每10分钟' },
  perFifteenMinutes: { en: 'Per 15 minutes', zh: '每15分钟' },
  perThirtyMinutes: { en: 'Per 30 minutes', zh: '每30分钟' },
  perHour: { en: 'Per hour', zh: '每1小时' },
  perTwoHours: { en: 'Every 2 hours', zh: '每2小时' },
  perThreeHours: { en: 'Every 3 hours', zh: '每3小时' },
  perFourHours: { en: 'Every 4 hours', zh: '每4小时' },
  perFiveHours: { en: 'Every 5 hours', zh: '每5小时' },
  perSixHours: { en: 'Every 6 hours', zh: '每6小时' },
  perTwelveHours: { en: 'Every 12 hours', zh: '每12小时' },
  perTwentyFourHours: { en: 'Every 24 hours', zh: '每24小时' },
  syncNow: { en: 'Sync now', zh: '立即同步' },
  manualUpload: { en: 'Manual upload', zh: '手动上传' },
  manualDownload: { en: 'Manual download', zh: '手动下载' },

  // Authorization by a cloud drive
  authorizationSuccess: { en: 'Authorization successful', zh: '授权成功' },
  authorizationFailedInsufficientSpace: {
    en: 'Authorization failed: insufficient space',
    zh: '授权失败，空间不足',
  },
  authorizationFailedRetry: { en: 'Authorization failed, please try again', zh: '授权失败，请重试' },
  authorizationFailedRetryWithError: {
    en: 'Authorization failed, please try again: {0}',
    zh: '授权失败，请重试 {0}',
  },

  // Backup to a local folder
  localBackupPhotoNoticeStandard: {
    en: 'Note: local backup suits diaries with few images. If you have many images, backed-up images may appear in the system photo library.',
    zh: '注意：本地备份适合图片较少的日记。图片较多时，备份的图片可能会出现在系统相册中。',
  },
  localBackupFolderTitle: { en: 'Local backup folder', zh: '本地备份文件夹' },
  autoBackupTitle: { en: 'Auto backup', zh: '自动备份' },
  lastBackupTimeTitle: { en: 'Last backup time', zh: '上次备份时间' },
  manualBackupTitle: { en: 'Manual backup', zh: '手动备份' },
  viewLogTitle: { en: 'View log', zh: '查看日志' },

  // Restoring a snapshot of the database
  syncExperimentalSectionCaution: {
    en: "* Experimental (follow your developer's guidance)",
    zh: '* 实验性功能（请在开发者指导下操作）',
  },
  restoreSpecificDatabaseFile: { en: 'Restore from specific database file', zh: '从指定的数据库文件还原' },
  selectDatabaseFileTitle: { en: 'Select database file', zh: '选择数据库文件' },
  operateUnderDeveloperGuide: { en: "Please follow your developer's guidance", zh: '请在开发者指导下操作' },
  syncDbFileSizeLine: { en: ' Size: {0}', zh: ' 大小: {0}' },
  fromDeviceLabel: { en: 'From device: {0}', zh: '来自设备: {0}' },
  restoreDatabaseConfirmTitle: { en: 'Restore this database file?', zh: '确定还原这个数据库文件吗？' },
  restoreDatabaseConfirmBody: {
    en: 'Make sure you understand what you are doing. Restore will not overwrite the current database; it follows the existing sync flow only.',
    zh: '还原不会覆盖当前数据库，只会按同步流程并入这个文件的内容。请确认你了解这一操作。',
  },

  // Logs
  shareSyncLog: { en: 'Share log', zh: '分享日志' },
  syncHistoryTitle: { en: 'Sync history', zh: '同步历史' },
  tapLogFileToShareHint: { en: 'Tap a log file to share', zh: '点击日志文件可分享' },
  logFileMetaSizeCreated: { en: 'Size: {0} · Created: {1}', zh: '大小：{0} 创建于：{1}' },
} as const satisfies TextTable
