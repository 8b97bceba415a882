import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the page that shows what the app stores on the device. */
export const storageTexts = {
  cacheManage: { en: 'Cache Manage', zh: '缓存管理' },

  // Folders with the user's data
  dataSection: { en: 'Data', zh: '数据' },
  databaseFile: { en: 'Database file', zh: '数据库文件' },
  doNotDelete: { en: 'Do not delete', zh: '请勿删除' },
  imageDir: { en: 'Image directory', zh: '图片目录' },
  imageDirDesc: { en: 'Store diary images', zh: '存放日记图片' },
  fontFolder: { en: 'Font folder', zh: '字体目录' },
  fontFolderDeleteHint: {
    en: 'Delete fonts manually from the font settings page',
    zh: '请在字体设置页面手动删除字体',
  },
  homeBackgroundFolder: { en: 'Home background folder', zh: '首页背景目录' },

  // Temporary files, which can be deleted
  cacheSectionManualDelete: { en: 'Cache (manually deletable)', zh: '缓存(可手动删除)' },
  deletable: { en: 'Deletable', zh: '可删除' },
  exportDir: { en: 'Export directory', zh: '导出目录' },
  exportDirDesc: { en: "Export function's cache directory", zh: '导出功能的缓存目录' },
  importDirDesc: { en: 'Temporary cache used during import', zh: '导入时使用的临时缓存' },
  backupDir: { en: 'Backup directory', zh: '备份目录' },
  backupDirDesc: { en: "Backup & Sync function's cache directory", zh: '备份与同步功能的缓存目录' },
  restoreDir: { en: 'Restore directory', zh: '还原目录' },
  restoreDirDesc: { en: "Restore function's cache directory", zh: '还原功能的缓存目录' },
  syncDir: { en: 'Sync directory', zh: '同步目录' },
  syncDirDesc: { en: "Sync function's cache directory", zh: '同步功能的缓存目录' },
  imageCacheDir: { en: 'Image cache directory', zh: '图片缓存目录' },
  imageCacheDirDesc: {
    en: "Save image to local's cache directory",
    zh: '保存图片到本地时使用的缓存目录，删除前请确认保存的图片不再被需要（有些手机即使删除相册中的也不会删除）',
  },
  otherCache: { en: 'Other cache', zh: '其他缓存' },
  otherCacheDesc: {
    en: 'Image thumbnails, temporary files from file selection, and more',
    zh: '图片缩略图、选择文件时产生的临时文件等',
  },
  disableSpeedUpImageLoadingFirst: {
    en: 'Please turn off Speed Up Image Loading first',
    zh: '请先关闭“加速图片加载”',
  },
  otherFilesOrFolders: { en: 'Other files or folders', zh: '其他文件或文件夹' },

  // Files that no entry uses
  orphanFileDiagnosisTitle: { en: 'Orphan File Diagnosis', zh: '未使用文件诊断' },
  orphanFilesSummary: { en: '{0} file(s), using {1}', zh: '共 {0} 个文件，占用 {1}' },
  orphanNoFilesFound: { en: 'No orphan files found', zh: '没有发现未使用的文件' },
  lookForOrphansAgain: { en: 'Look again', zh: '重新查找' },
  selectedFileCount: { en: '{0} selected', zh: '已选 {0} 个' },
  orphanDeleteSelectedConfirm: {
    en: 'Delete the selected {0} file(s)? This action cannot be undone.',
    zh: '确定删除选中的 {0} 个文件吗？此操作不可撤销。',
  },
  orphanDeleteSingleConfirm: {
    en: 'Delete this file? This action cannot be undone.',
    zh: '确定删除这个文件吗？此操作不可撤销。',
  },
  fileName: { en: 'File name', zh: '文件名' },
  fileSize: { en: 'Size', zh: '大小' },
  fileType: { en: 'Type', zh: '类型' },
  unknownLabel: { en: 'Unknown', zh: '未知' },
  videoLabel: { en: 'Video', zh: '视频' },
  filePath: { en: 'Path', zh: '路径' },
} as const satisfies TextTable
