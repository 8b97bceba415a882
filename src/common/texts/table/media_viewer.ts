import type { TextTable } from '#common/texts/text_table.ts'

/** Texts for viewing an image or file, and for saving it outside the app. */
export const mediaViewerTexts = {
  // Images
  previousPicture: { en: 'Previous', zh: '上一张' },
  nextPicture: { en: 'Next', zh: '下一张' },
  shareImage: { en: 'Share image', zh: '分享图片' },
  shareImageLink: { en: 'Share link', zh: '分享链接' },
  saveImage: { en: 'Save image', zh: '保存图片' },
  setAsCover: { en: 'Set as cover for {0}', zh: '设置为{0}封面' },
  repairHiddenImage: { en: 'Fix missing image', zh: '修复无法显示的图片' },
  repairHiddenImageDesc: {
    en: 'Use this when synced images are not displayed correctly. Make sure auto sync is enabled for the selected sync method.',
    zh: '同步后图片无法显示时使用。请先为所用的同步方式开启自动同步。',
  },
  fileInfo: { en: 'File info', zh: '文件信息' },
  networkLinkPath: { en: 'Network link: {0}', zh: '网络链接: {0}' },
  fileSizeAndPath: { en: 'Size: {0}\n{1}', zh: '大小: {0}\n{1}' },
  fileMissingAndPath: { en: 'File not found\nPath: {0}', zh: '文件不存在\n路径: {0}' },
  imageDownloadFailed: {
    en: 'Image download failed. Please check the network or contact support.',
    zh: '图片下载失败，请检查网络或联系开发者',
  },
  shareImageFailed: { en: 'Failed to share image: {0}', zh: '分享图片失败：{0}' },

  // Files
  shareFilesTitle: { en: 'Share Files', zh: '分享文件' },
  saveToLocal: { en: 'Save to local', zh: '保存到本地' },
  openFailedForExtension: {
    en: 'Open failed. Make sure an app that supports {0} is installed, or try saving it locally before opening.',
    zh: '打开失败, 请检查是否有安装支持打开{0}格式的软件, 或者尝试保存到本地以后再打开',
  },
  fileNotFound: { en: 'File not found', zh: '文件不存在' },
  fileNotFoundCheckSync: {
    en: 'File not found\nPlease make sure it has been synced',
    zh: '文件不存在\n请确认是否已同步',
  },
  heicNotShown: { en: 'This HEIC or HEIF picture can’t be shown', zh: '不支持加载HEIC或HEIF格式的图片' },
  imageVideoSavedToAlbum: {
    en: '{0} image(s) or video(s) saved to album',
    zh: '{0}张图片或视频已保存到相册',
  },
  filesSavedToDirectory: { en: '{0} file(s) saved to the selected folder', zh: '{0}个文件已保存到指定目录' },
  missingNotSaved: {
    en: '{0} file(s) not saved: no longer on this device',
    zh: '{0}个文件未保存：已不在此设备上',
  },
  webLinksNotSaved: { en: '{0} web link(s) not saved', zh: '{0}个网络链接未保存' },
} as const satisfies TextTable
