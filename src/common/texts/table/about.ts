import { publisherDetails } from '#common/texts/publisher_details.ts'
import type { TextTable } from '#common/texts/text_table.ts'

/** Texts of the About page and the pages behind it: logs, repair tools and release notes. */
export const aboutTexts = {
  about: { en: 'About', zh: '关于' },
  softwareIntroduce: { en: 'App introduce', zh: '软件介绍' },
  usageGuide: { en: 'Usage guide', zh: '使用说明' },
  futurePlans: { en: 'Future plans', zh: '未来计划' },
  privacy: { en: 'Privacy', zh: '隐私政策' },
  version: { en: 'Version', zh: '版本' },

  // Logs and diagnostics
  diagnosticInformation: { en: 'Diagnostics', zh: '诊断信息' },
  errorLog: { en: 'Error log', zh: '错误日志' },
  debugLog: { en: 'Debug logs', zh: '调试日志' },
  tapDebugLogToSend: {
    en: 'Tap a debug log to send it to the developer for troubleshooting',
    zh: '点击调试日志发送给开发者解决问题',
  },
  deleteAllDebugLogsTitle: { en: 'Delete all debug logs?', zh: '要删除所有的调试日志吗？' },

  basicInfo: { en: 'Basic information', zh: '应用基本信息' },
  userFacts: { en: 'Person', zh: '用户信息' },
  signedInUser: { en: 'Signed in as', zh: '当前登录用户' },
  deviceFacts: { en: 'Device', zh: '手机信息' },
  deviceKind: { en: 'Model', zh: '设备型号' },
  systemVersion: { en: 'System and version', zh: '操作系统及版本' },
  screenPixels: { en: 'Screen', zh: '屏幕分辨率' },
  livingPhotos: { en: 'Live Photos', zh: '实况图' },
  supported: { en: 'Supported', zh: '支持' },
  appFacts: { en: 'App', zh: 'APP 信息' },
  appVersion: { en: 'Version of the app', zh: 'App 版本' },
  appSettingFacts: { en: 'Settings', zh: 'APP 设置' },
  syncWay: { en: 'Sync by', zh: '同步方式' },
  notConfigured: { en: 'Not set up yet', zh: '尚未配置' },
  startTimes: { en: 'Start', zh: '启动性能' },
  startBegins: { en: 'The diary starts', zh: '应用启动' },
  startSummary: { en: 'The start in short', zh: '启动性能摘要' },
  startTimesTotal: { en: 'Whole start', zh: '总启动时间' },
  startSteps: { en: 'All steps ({0})', zh: '所有检查点 ({0})' },
  startStepsTitle: { en: 'Steps of the start', zh: '启动性能详细数据' },
  startGood: { en: 'Good', zh: '优秀' },
  startFair: { en: 'Fair', zh: '良好' },
  startSlow: { en: 'Slow', zh: '需优化' },

  // Repair tools
  mediaFiles: { en: 'Media files', zh: '媒体文件' },
  upgradePicturePaths: { en: 'Move pictures from before version 2.1.0', zh: '2.1.0前版本图片路径升级' },
  upgradePicturePathsDesc: {
    en: 'They go into the folders that Aliyun Drive needs',
    zh: '为了使用阿里云盘功能，对图片的路径再一次做了优化',
  },
  mendPictureEndings: { en: 'Correct the endings of pictures', zh: '修正图片真实格式后缀' },
  mendPictureEndingsDesc: {
    en: 'Names a picture by what its file holds, where it only pretends to be a JPG or PNG',
    zh: '按文件头识别真实格式，修正伪 JPG/PNG 等历史媒体路径',
  },
  checkingPictures: { en: 'Checking pictures...', zh: '正在检查图片格式...' },
  checkingPicturesProgress: { en: 'Checking pictures {0}/{1}', zh: '正在检查图片格式 {0}/{1}' },
  picturesChecked: { en: 'Pictures checked: {0} corrected', zh: '图片格式检查完成：已修正 {0} 个文件' },
  picturesNotChecked: { en: 'The pictures could not be corrected: {0}', zh: '图片格式修正失败：{0}' },
  convertOldHeic: { en: 'Turn HEIC/HEIF into JPG', zh: '历史 HEIC/HEIF 转为 JPG' },
  convertOldHeicDesc: {
    en: 'Converts earlier HEIC/HEIF photos, and shows the new ones in their place',
    zh: '将历史 HEIC/HEIF 媒体转换为 JPG 并更新引用',
  },
  convertingHeic: { en: 'Converting HEIC/HEIF photos...', zh: '正在转换历史 HEIC/HEIF 图片...' },
  convertingHeicProgress: { en: 'Converting HEIC/HEIF {0}/{1}', zh: '正在转换 HEIC/HEIF {0}/{1}' },
  heicConverted: {
    en: 'HEIC/HEIF photos: {0} looked at, {1} converted, {2} skipped',
    zh: '历史 HEIC/HEIF 转换完成：检查 {0}，转换 {1}，跳过 {2}',
  },
  heicNotConverted: {
    en: 'The HEIC/HEIF photos could not be converted: {0}',
    zh: '历史 HEIC/HEIF 转换失败：{0}',
  },
  versionTool: { en: 'Version tools', zh: '版本工具' },
  stronglyRecommendBackupBeforeOperation: {
    en: 'It is strongly recommended that you sync or back up all data before performing this operation',
    zh: '强烈建议您进行本操作前，已经同步或者备份了所有数据',
  },
  backupBeforeOperationHint: {
    en: 'It is recommended to sync or back up before performing this operation',
    zh: '建议您在操作前先完成同步或备份',
  },
  deleteDeletedDiaryImages: { en: 'Delete images from deleted diaries', zh: '删除已删除日记的图片' },
  deleteDeletedDiaryImagesDesc: {
    en: 'For historical reasons, some images from deleted or trashed diaries may still remain on the device',
    zh: '由于历史原因，有一些已经删除的日记、或回收站的日记依然被保留在设备中',
  },
  deleteRepeatTagAssociations: { en: 'Delete duplicate diary-tag relations', zh: '删除重复的日记与标签关联' },
  deleteRepeatTagAssociationsDesc: {
    en: 'A tag may appear repeatedly in the same diary due to repeated imports or other reasons',
    zh: '由于多次导入或其他原因导致的某个标签重复出现在某个日记中',
  },
  fixWordAndImageStatistics: { en: 'Fix word and image statistics', zh: '修正文字和图片的统计' },
  fixWordAndImageStatisticsDesc: {
    en: 'If you used import before version 1.5.3, some statistics may be inaccurate. Tap here to fix them.',
    zh: '在1.5.3版本之前使用导入功能，可能导致某些统计不准确，可以点击此处修正',
  },
  generateVideoPreview: { en: 'Generate video previews', zh: '生成视频预览图' },
  generateVideoPreviewDesc: {
    en: 'Generate previews for videos without thumbnails',
    zh: '为没有预览图的视频生成预览图',
  },
  generateThumbnailInProgress: { en: 'Generating thumbnails...', zh: '正在生成缩略图...' },
  generateThumbnailSuccess: { en: 'Preview thumbnails generated successfully', zh: '生成预览图成功' },
  generateThumbnailFailed: { en: 'Failed to generate preview thumbnails: {0}', zh: '生成预览图失败: {0}' },
  noVideoNeedsThumbnail: {
    en: 'There are no videos that need preview thumbnails',
    zh: '没有需要生成预览图的视频',
  },
  repairLegacyVideoThumbnailPath: { en: 'Repair legacy video thumbnail paths', zh: '修复旧版视频缩略图路径' },
  repairLegacyVideoThumbnailInProgress: {
    en: 'Repairing legacy video thumbnails...',
    zh: '正在修复旧版视频缩略图...',
  },
  repairLegacyVideoThumbnailSuccess: {
    en: 'Repair complete. Updated {0}, copied {1}, rebuilt {2}',
    zh: '修复完成，更新{0}条，复制{1}条，重建{2}条',
  },
  repairLegacyVideoThumbnailFailed: { en: 'Repair failed: {0}', zh: '修复失败: {0}' },
  forLowPerformanceDevices: { en: 'For lower-performance devices', zh: '性能较低的设备专用' },
  prepareEstimateSeconds: {
    en: 'Preparing. Estimated {0} {0|second|seconds}. Please wait...',
    zh: '准备中, 预计{0}秒，请耐心等待...',
  },
  manualLoadFontFile: { en: 'Manually load font file', zh: '手动加载字体文件' },
  currentFontFile: { en: 'Current font file: {0}', zh: '当前字体文件: {0}' },
  loadSuccess: { en: 'Loaded successfully', zh: '加载成功' },

  // New releases
  updateLog: { en: 'Update log', zh: '更新日志' },
  versionAdd: { en: '🐣 New', zh: '🐣新增' },
  versionOptimize: { en: '🦋 Optimize', zh: '🦋优化' },
  versionBugFix: { en: '🐞 Fix', zh: '🐞修复' },
  checkUpdateLogDetail: { en: 'View detail', zh: '查看详情' },
  copyWeChatSubscriptionAccountsHint: {
    en: `Search for and follow the WeChat subscription account "${publisherDetails.weChatAccount}" to read a more detailed change log`,
    zh: `搜索并关注公众号"${publisherDetails.weChatAccount}"查看更详细版本更新日志与App使用方法`,
  },
  copyWeChatSubscriptionAccounts: { en: 'Copy', zh: '复制公众号' },
  versionDetailHint: {
    en: 'If you has any question, you could report it to me by Settings-Contact,thank you!',
    zh: '如果有任何异常或疑问，欢迎随时通过App内提供的联系方式向我们反馈,感谢!',
  },
  publish: { en: 'Publish', zh: '发布' },
  publishing: { en: 'Publishing...', zh: '发布中...' },
  publishSuccess: { en: 'Published successfully', zh: '发布成功' },
  publishFailedWithError: { en: 'Publish failed: {0}', zh: '发布失败: {0}' },
  publishCurrentVersionOnly: {
    en: 'Only the update log for the currently installed version can be published',
    zh: '只能发布当前安装版本的更新日志',
  },
  unknownError: { en: 'Unknown error', zh: '未知错误' },
} as const satisfies TextTable
