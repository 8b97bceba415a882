import type { TextTable } from '#common/texts/text_table.ts'

/** Texts that tell the user why the app asks for a permission. */
export const permissionTexts = {
  permissionLocationForAutoLocation: {
    en: 'Location permission is required to fill in your current location automatically',
    zh: '需要定位权限才能自动填写当前位置',
  },
  permissionCameraForTakingPhoto: {
    en: 'Camera permission is required to take photos',
    zh: '需要相机权限才能拍照',
  },
  permissionRecordForRecorder: {
    en: 'Microphone permission is required to record audio',
    zh: '需要麦克风权限才能录音',
  },
  permissionReadPhotoForPicker: {
    en: 'Photo permission is required to pick photos',
    zh: '需要照片权限才能选择图片',
  },
  permissionReadVideoForPicker: {
    en: 'Video permission is required to pick videos',
    zh: '需要视频权限才能选择视频',
  },
  permissionReadAudioForPicker: {
    en: 'Audio permission is required to pick audio',
    zh: '需要音频权限才能选择音频',
  },
  permissionReadStorageForPicker: {
    en: 'Storage read permission is required to pick files (photos, videos, audio, etc.)',
    zh: '需要存储读取权限才能选择文件（图片、视频、音频等）',
  },
  permissionStorageForPicker: {
    en: 'Storage permission is required to pick files',
    zh: '需要存储权限才能选择文件',
  },
  permissionAccessMediaLocationForImage: {
    en: 'Media location permission is required to read the shooting location from images',
    zh: '需要读取媒体位置信息权限，才能从图片中获取拍摄地点',
  },
  goToSettings: { en: 'Go to Settings', zh: '去设置' },
  permissionInBrowser: {
    en: 'Your browser manages this permission. Tap the icon in the address bar, allow it there, then try again.',
    zh: '这项权限由浏览器管理。请点击地址栏里的图标，允许后再试一次。',
  },
} as const satisfies TextTable
