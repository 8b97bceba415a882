import type { TextTable } from '#common/texts/text_table.ts'

/** Texts in the log of a sync. Users read the log and send it to support. */
export const syncLogTexts = {
  // Start and end
  logPlaceFolder: { en: 'Folder', zh: '本地' },
  logPlaceNearby: { en: 'LAN', zh: '局域网' },
  logSyncStarted: { en: 'Sync started ({0})', zh: '同步开始({0})' },
  logSyncPlace: { en: 'Place ({0})', zh: '同步方式({0})' },
  logThisDevice: { en: 'This device ({0})', zh: '本设备({0})' },
  logPhotosToPrepare: { en: 'Getting new photos ready: {0} left', zh: '正在处理新照片，还剩 {0} 张' },
  logNothingChanged: { en: 'Nothing has changed, there is nothing to sync.', zh: '没有变化，无需同步。' },
  logSyncCompleted: { en: 'Sync completed ({0})', zh: '同步完成({0})' },
  logSyncFailed: { en: 'Sync failed ({0})', zh: '同步失败({0})' },
  logSyncStopped: { en: 'Sync stopped ({0})', zh: '同步已停止({0})' },
  logDuration: { en: 'Duration: {0}', zh: '用时: {0}' },

  // Downloading the changes of other devices
  logRestoreData: { en: 'Fetching entries', zh: '[V2] 开始还原数据库' },
  logDataNotListed: {
    en: 'The copies of the diary can’t be listed: {0}',
    zh: '获取数据库文件失败: {0}',
  },
  logDataFound: { en: 'Copies of the diary found: {0}', zh: '找到数据库文件数量: {0}' },
  logFirstSync: { en: 'There is none. This seems to be the first sync', zh: '数量为空，似乎是第一次同步' },
  logOnlyOwnData: { en: 'All of them are from this device', zh: '其中没有其他设备的数据库文件' },
  logKnown: { en: 'Known already ({0})', zh: '已还原过({0})' },
  logDownloading: { en: 'Downloading ({0})', zh: '开始下载({0})' },
  logMerging: { en: 'Merging ({0})', zh: '开始还原({0})' },
  logMerged: { en: 'Entries merged', zh: '还原日记成功' },
  logFailed: { en: 'Failed ({0})', zh: '失败({0})' },
  logTryingWithoutPassword: {
    en: 'This copy has another password or none. Trying without',
    zh: '数据库备份加密解压失败，尝试兼容旧版明文备份',
  },
  logOldCopies: { en: 'Deleting {0} old {0|copy|copies}', zh: '准备删除 {0} 个多余的数据库文件' },
  logDeletingCopy: { en: 'Deleting an old copy: {0}', zh: '删除多余的数据库文件: {0}' },
  logCopyNotDeleted: { en: 'An old copy could not be deleted: {0}', zh: '删除数据库文件失败 error: {0}' },
  logRestoreMedia: { en: 'Fetching photos and other files', zh: '开始还原媒体文件 (V2 Engine)' },
  logMediaNotListed: { en: 'The files can’t be listed: {0}', zh: '获取媒体文件失败: {0}' },
  logNoRemoteMedia: { en: 'There are no files', zh: '远端似乎没有媒体文件' },
  logRemoteMedia: { en: 'Files found: {0}', zh: '找到远程媒体文件数量: {0}' },
  logNoMediaWanted: {
    en: 'No entry here has files, there is nothing to fetch.',
    zh: '本地数据库没有媒体文件记录，无需还原。',
  },
  logMediaToCheck: { en: 'Files that entries here have: {0}', zh: '本地需要检查的媒体文件数量: {0}' },
  logMediaMissing: {
    en: '{0} to download, {1} here already.',
    zh: '分析完成: 需要下载 {0} 个, 本地已存在 {1} 个.',
  },
  logNoMediaMissing: { en: 'There is nothing to download.', zh: '没有需要下载的媒体文件。' },
  logDownload: { en: 'download {0}', zh: '下载 {0}' },
  logDownloadProgress: { en: 'Downloading files', zh: '媒体文件下载进度' },
  logDownloadEnd: { en: 'Downloaded: {0}, failed: {1}', zh: '下载完成: 成功: {0}, 失败: {1}' },

  // Downloading changes directly from a device in the local network
  logPull: { en: '💾 Fetching entries', zh: '💾开始还原数据库' },
  logPullFailed: { en: 'The entries could not be fetched', zh: '还原数据库失败' },
  logPullMedia: { en: 'Fetching photos and other files', zh: '开始还原媒体文件' },
  logPullFound: { en: 'Files found: {0}', zh: '找到媒体文件数量: {0}' },
  logPullNothing: {
    en: 'No entry here has files, there is nothing to fetch.',
    zh: '似乎是第一次同步，本地没有媒体文件',
  },
  logPullChecks: {
    en: 'Looking for what is missing here',
    zh: '开始下载本地不存在文件，同步方式: localNetwork',
  },
  logPullFile: { en: '({0}/{1}) {2}', zh: '下载本地不存在的文件({0}/{1}): {2}' },
  logPullHere: { en: 'here already', zh: '文件存在，跳过' },
  logPullMissingOnBoth: { en: 'missing on both devices: {0}', zh: '文件不存在，跳过 {0} ' },
  logPullOtherSize: { en: 'another size here, fetching it again', zh: '文件大小不一致，删除文件重新下载' },
  logPullMissing: { en: '{0} to download', zh: '开始下载本地不存在的文件: {0}个 ...' },
  logPullFileStarted: { en: 'Downloading: {0} ({1})', zh: '开始下载: {0} ({1})' },
  logPullProgress: { en: 'All files', zh: '总进度' },
  logPullDone: {
    en: 'Finished after {0} s | ✅ done: {1} | ❌ failed: {2} | {3}%',
    zh: '批量下载完成！总耗时: {0}秒 | ✅ 成功: {1} | ❌ 失败: {2} | 成功率: {3}%',
  },
  logPullTime: { en: 'It has taken {0} s', zh: '下载本地不存在的文件完成，耗时: {0}秒' },
  logPullFileFailed: { en: 'Not downloaded: {0} - {1}', zh: '下载失败: {0} - {1}' },
  logPullEnd: {
    en: 'Of {0} files: {1} downloaded, {2} failed, {3} here already, {4} missing on both devices',
    zh: '下载文件操作 {0} 次 成功: {1} 次, 失败: {2} 次, 跳过: {3} 次, 不存在: {4} 次, 错误中断: 0 次',
  },
  logSends: { en: 'Sending {0} ({1})', zh: '-- 开始传输文件: {0} ({1})' },

  // Uploading the changes of this device
  logBackup: { en: 'Backing up the diary', zh: '[V2] 开始备份数据' },
  logBackupData: { en: 'Uploading entries', zh: '开始备份数据库文件' },
  logDataUnchanged: {
    en: 'No entry has changed, there is nothing to upload.',
    zh: '数据库没有变化，无需上传。',
  },
  logUploaded: { en: 'Done ({0})', zh: '成功({0})' },
  logDataNotUploaded: {
    en: 'The entries could not be uploaded ({0})',
    zh: '[上传数据库文件失败]失败({0})',
  },
  logBackupMedia: { en: 'Uploading photos and other files', zh: '开始备份媒体文件 (V2 Engine)' },
  logMediaThere: { en: 'Files there: {0}', zh: '远端媒体文件数量: {0}' },
  logMediaHere: { en: 'Files here: {0}', zh: '本地媒体文件数量: {0}' },
  logNoMediaHere: { en: 'There is nothing to upload.', zh: '本地没有媒体文件，无需备份。' },
  logAllMediaThere: {
    en: 'All {0} files are there already.',
    zh: '所有 {0} 个本地媒体文件均已备份，无需上传。',
  },
  logNewMedia: {
    en: '{0} to upload, {1} there already.',
    zh: '发现 {0} 个新文件需要上传，已跳过 {1} 个已存在文件。',
  },
  logFileMissing: { en: 'Left out, the file is missing here: {0}', zh: '跳过: 本地文件不存在 {0}' },
  logUpload: { en: 'upload {0}', zh: '上传 {0}' },
  logUploadProgress: { en: 'Uploading files', zh: '媒体文件上传进度' },
  logUploadEnd: { en: 'Uploaded: {0}, failed: {1}', zh: '备份完成: 成功: {0}, 失败: {1}' },

  // Progress and errors of file transfers
  logTasks: { en: '{0} {0|file|files}, {1} at a time', zh: '开始并发执行 {0} 个任务 (并发数: {1})' },
  logTaskDone: { en: 'done: {0}', zh: '成功: {0}' },
  logTaskFailed: { en: 'failed: {0}, because: {1}', zh: '失败: {0} 原因: {1}' },
  logTasksGivenUp: { en: 'too many failed in a row', zh: '连续失败，不再尝试' },
  logFirstPass: { en: 'First round: {0} done, {1} failed', zh: '第一阶段完成. 成功: {0}, 失败: {1}' },
  logSecondPass: {
    en: 'Trying once more: {0} {0|file|files}',
    zh: '开始重试阶段: {0} 个失败任务，最多重试 1 轮...',
  },
  logTaskAgain: { en: 'again', zh: '重试 1/1' },
  logTaskDoneAgain: { en: '(second try) done: {0}', zh: '(重试成功) {0}' },
  logTaskFailedAgain: { en: '(second try) failed: {0}, because: {1}', zh: '(重试失败) {0} 原因: {1}' },
  logSecondPassEnd: {
    en: 'Second round: {0} done, {1} failed',
    zh: '第 1 轮重试完成. 成功: {0}, 仍失败: {1}',
  },
} as const satisfies TextTable
