import { buildSettings } from '#common/texts/build_settings.ts'
import type { TextTable } from '#common/texts/text_table.ts'

/** Images, links, sound and video in an entry. */
export const mediaTexts = {
  // Pickers
  recentPhotos: { en: 'Recent photos', zh: '最新图片' },
  albumMixed: { en: 'Album (mixed text and image)', zh: '相册(图片混排)' },
  link: { en: 'Link', zh: '链接' },
  linkMixed: { en: 'Link (mixed text and image)', zh: '链接(图片混排)' },
  videoMixed: { en: 'Video (Mixed)', zh: '视频(混排)' },
  audioMixed: { en: 'Audio (Mixed)', zh: '音频(混排)' },
  livePhoto: { en: 'Live Photo', zh: '实况图' },
  livePhotoMixed: { en: 'Live Photo (Mixed)', zh: '实况图(混排)' },
  fileMixed: { en: 'File (Mixed)', zh: '文件(混排)' },
  livePhotoDetectTip: {
    en: 'Live Photos detected. Checked items will be processed as Live Photos; unchecked items will be treated as normal photos.',
    zh: '检测到实况图。勾选的会按实况图处理，未勾选的按普通图片处理。',
  },
  selectedPhotoCount: { en: 'Selected {0}/{1}', zh: '已选 {0}/{1}' },
  photoAddFailed: { en: 'Failed to add photos', zh: '图片添加失败' },
  mediaGroupMaxCount: { en: 'A group can contain up to 9 media items', zh: '单组最多支持 9 个媒体项' },
  keepAppForegroundForImageProcessing: {
    en: 'Keep the app in the foreground or floating-window mode while using this feature',
    zh: '开启此功能时，请保持APP运行在前台或小窗模式',
  },
  fileDisplayName: { en: 'Displayed file name', zh: '显示的文件名' },

  // A group of media in the text
  editMediaGroup: { en: 'Edit Media Group', zh: '编辑媒体组' },
  removeMediaGroup: { en: 'Remove Media Group', zh: '移除媒体组' },
  removeMediaGroupConfirm: {
    en: 'Are you sure you want to remove this media group?',
    zh: '确定移除这个媒体组吗？',
  },
  removeMediaItem: { en: 'Remove media', zh: '移除媒体项' },
  removeMediaItemConfirm: {
    en: 'Remove this media item from the current media group?',
    zh: '确定从当前媒体组中移除这个媒体项吗？',
  },
  removeImage: { en: 'Remove image', zh: '移除图片' },
  removeImageConfirm: { en: 'Remove this image?', zh: '确定移除这张图片吗？' },
  preview: { en: 'Preview', zh: '预览' },
  previewLongImageHint: { en: 'Preview (long images can scroll vertically)', zh: '预览（长图可上下滑动）' },
  imageStyle: { en: 'Image style', zh: '图片样式' },
  containerRatio: { en: 'Container ratio', zh: '画面比例' },
  originalRatio: { en: 'Original ratio', zh: '原始比例' },
  fitMode: { en: 'Fit mode', zh: '填充方式' },
  fitCover: { en: 'Cover', zh: '铺满' },
  fitContain: { en: 'Contain', zh: '完整显示' },
  fitFill: { en: 'Fill', zh: '拉伸' },
  fitWidth: { en: 'Fit width', zh: '适应宽度' },
  fitHeight: { en: 'Fit height', zh: '适应高度' },
  alignment: { en: 'Alignment', zh: '对齐方式' },
  alignCenter: { en: 'Center', zh: '居中' },
  alignTopLeft: { en: 'Top left', zh: '左上' },
  alignCenterLeft: { en: 'Center left', zh: '左侧' },
  alignBottomLeft: { en: 'Bottom left', zh: '左下' },
  alignTopCenter: { en: 'Top center', zh: '顶部' },
  alignBottomCenter: { en: 'Bottom center', zh: '底部' },
  alignTopRight: { en: 'Top right', zh: '右上' },
  alignCenterRight: { en: 'Center right', zh: '右侧' },
  alignBottomRight: { en: 'Bottom right', zh: '右下' },
  showBorder: { en: 'Show border', zh: '显示边框' },

  // Words in the plain text of an entry
  imagePlaceholder: { en: 'Image', zh: '图片' },
  mediaGroupPlaceholder: { en: 'Media Group', zh: '媒体组' },
  linkPlaceholder: { en: 'Link', zh: '链接' },
  linkWithTitle: { en: 'Link: {0}', zh: '链接: {0}' },
  changeOrder: { en: 'Change the order', zh: '调整顺序' },
  foldMedias: { en: 'Fold away', zh: '收起' },
  imageCountLabel: { en: 'Images ({0})', zh: '图片({0})' },

  // Link cards
  addSuperLink: { en: 'Add super link', zh: '添加超级链接' },
  editSuperLink: { en: 'Edit super link', zh: '编辑超级链接' },
  linkAddress: { en: 'Link address', zh: '链接地址' },
  getLinkInfo: { en: 'Fetch link info', zh: '获取链接信息' },
  gettingLinkInfo: { en: 'Fetching...', zh: '获取中...' },
  linkTitle: { en: 'Link title', zh: '链接标题' },
  inputLinkTitle: { en: 'Enter link title', zh: '输入链接标题' },
  description: { en: 'Description', zh: '说明' },
  inputLinkDescriptionOptional: { en: 'Enter link description (optional)', zh: '输入链接说明（选填）' },
  lyrics: { en: 'Lyrics', zh: '歌词' },
  inputLyricsOptional: { en: 'Enter lyrics (optional)', zh: '输入歌词（选填）' },
  pleaseInputLinkAddress: { en: 'Please enter a link address', zh: '请输入链接地址' },
  pleaseInputValidLinkAddress: { en: 'Please enter a valid link address', zh: '请输入有效的链接地址' },
  pleaseInputCorrectLinkFormat: {
    en: `Please enter a correct link format (for example: ${buildSettings.exampleLink})`,
    zh: `请输入正确的链接格式（如：${buildSettings.exampleLink}）`,
  },
  linkInfoFailedManualInput: {
    en: 'Failed to fetch link info. Please enter it manually.',
    zh: '获取链接信息失败，请手动输入',
  },
  linkLoadFailed: { en: 'Failed to load link', zh: '链接加载失败' },
  unknownSong: { en: 'Unknown song', zh: '未知歌曲' },
  unknownArtist: { en: 'Unknown artist', zh: '未知歌手' },
  unknownBook: { en: 'Unknown book', zh: '未知书籍' },
  unknownAuthor: { en: 'Unknown author', zh: '未知作者' },
  authorPrefix: { en: 'Author: ', zh: '作者：' },

  // Sound and video
  recordTapToStart: { en: 'Tap to start recording', zh: '点击开始录音' },
  recordTapToStop: { en: 'Tap to stop recording', zh: '点击结束录音' },
  recordPause: { en: 'Pause', zh: '暂停' },
  recordResume: { en: 'Resume', zh: '继续' },
  recordForegroundHint: {
    en: 'Due to system limitations, keep the app in the foreground\nand the screen on while recording.',
    zh: '由于系统限制，录音时请务必保持APP\n运行在前台且屏幕常亮',
  },
  continuePlaybackAfterReturn: {
    en: 'Playback can continue after you go back.\nDouble tap the home avatar to quickly reopen the audio player.',
    zh: '返回可以继续播放\n双击首页头像快速进入音频播放页面',
  },
  repairVideo: { en: 'Repair video', zh: '修复视频' },
  repairVideoDesc: {
    en: '{0}\nConfirm that this video cannot be played because it was not fully synced. This will delete the local file and download the remote file again. Before repairing, make sure auto sync is enabled for the selected sync method.',
    zh: '{0}\n您确认这个视频是由于没有完整同步导致的无法播放。该操作将删除本地文件，重新下载远端文件。如需修复，请确保开启了同步方式的自动同步选项。',
  },
  repair: { en: 'Repair', zh: '修复' },
} as const satisfies TextTable
