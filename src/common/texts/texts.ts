interface Text {
  readonly en: string
  readonly zh: string
}

/** Every text once, in both languages, sorted by key. A placeholder {0} stands for the first argument. */
export const texts = {
  appName: { en: 'CalvorinDiary', zh: 'Calvorin日记' },
  cancel: { en: 'Cancel', zh: '取消' },
  chinese: { en: 'Chinese', zh: '中文' },
  chooseThisFolder: { en: 'Choose this folder', zh: '选择此文件夹' },
  close: { en: 'Close', zh: '关闭' },
  confirm: { en: 'Confirm', zh: '确定' },
  connectionLost: {
    en: 'The diary has stopped. It goes on by itself as soon as it runs again.',
    zh: '日记已停止运行。它重新启动后，会自动继续。',
  },
  connectionTakeBack: { en: 'Use it here', zh: '在这里继续使用' },
  connectionTaken: { en: 'The diary is open in another tab', zh: '日记已在另一个标签页中打开' },
  copySuccess: { en: 'Copy success', zh: '复制成功' },
  defaultSign: { en: 'Life is made up of little things', zh: '琐碎即是生活' },
  done: { en: 'Done', zh: '完成' },
  english: { en: 'English', zh: 'English' },
  errorDetectedAndScreenshot: {
    en: 'An error was detected. Please take a screenshot and send it to the developer:\n{0}\n {1}',
    zh: '检测到错误，可以截图反馈给开发者解决：\n{0}\n {1}',
  },
  fileNotFound: { en: 'File not found', zh: '文件不存在' },
  filesSavedToDirectory: { en: '{0} file(s) saved to the selected folder', zh: '{0}个文件已保存到指定目录' },
  folderAbove: { en: 'Up one folder', zh: '上一级文件夹' },
  folderClosed: { en: 'The system keeps this folder closed', zh: '系统不允许打开此文件夹' },
  goToSettings: { en: 'Go to Settings', zh: '去设置' },
  gotIt: { en: 'GotIt', zh: '知道了' },
  imageVideoSavedToAlbum: {
    en: '{0} image(s) or video(s) saved to album',
    zh: '{0}张图片或视频已保存到相册',
  },
  language: { en: 'Language', zh: '语言' },
  loadFailedWithError: { en: 'Load failed: {0}', zh: '加载失败：{0}' },
  mediaGroupMaxCount: { en: 'A group can contain up to 9 media items', zh: '单组最多支持 9 个媒体项' },
  noFoldersHere: { en: 'No folders in here', zh: '这里没有其他文件夹' },
  permissionAccessMediaLocationForImage: {
    en: 'Media location permission is required to read the shooting location from images',
    zh: '需要读取媒体位置信息权限，才能从图片中获取拍摄地点',
  },
  permissionCameraForTakingPhoto: {
    en: 'Camera permission is required to take photos',
    zh: '需要相机权限，才能拍照',
  },
  permissionInBrowser: {
    en: 'Your browser keeps this setting. Tap the icon beside the address, allow it there, then try again.',
    zh: '这项权限由浏览器管理。请点按地址旁的图标，在那里允许，然后再试一次。',
  },
  permissionLocationForAutoLocation: {
    en: 'Location permission is required to fill in your current location automatically',
    zh: '需要定位权限，才能自动填写当前位置',
  },
  permissionReadAudioForPicker: {
    en: 'Audio permission is required to pick audio',
    zh: '需要音频权限，才能选择音频',
  },
  permissionReadPhotoForPicker: {
    en: 'Photo permission is required to pick photos',
    zh: '需要照片权限，才能选择照片',
  },
  permissionReadStorageForPicker: {
    en: 'Storage read permission is required to pick files (photos, videos, audio, etc.)',
    zh: '需要存储读取权限，才能选择文件（照片、视频、音频等）',
  },
  permissionReadVideoForPicker: {
    en: 'Video permission is required to pick videos',
    zh: '需要视频权限，才能选择视频',
  },
  permissionRecordForRecorder: {
    en: 'Microphone permission is required to record audio',
    zh: '需要麦克风权限，才能录音',
  },
  permissionStorageForPicker: {
    en: 'Storage permission is required to pick files',
    zh: '需要存储权限，才能选择文件',
  },
  processing: { en: 'Processing...', zh: '处理中...' },
  saveFailed: { en: 'Save failed: {0}', zh: '保存失败，错误: {0}' },
  saveSuccess: { en: 'Save success', zh: '保存成功' },
  savedToPath: { en: 'Saved to: {0}', zh: '已保存至: {0}' },
  settings: { en: 'Settings', zh: '设置' },
  shareFilesTitle: { en: 'Share Files', zh: '分享文件' },
  shareImageFailed: { en: 'Failed to share image: {0}', zh: '分享图片失败：{0}' },
  today: { en: 'Today', zh: '今天' },
  webLinksNotSaved: { en: '{0} web link(s) not saved', zh: '{0}个网络链接未保存' },
} as const satisfies Record<string, Text>
