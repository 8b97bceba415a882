/** Texts that say why something failed. They can also follow a colon: "Save failed: no space is left". */
export const errorTexts = {
  errorNoSpace: { en: 'no space is left on this device', zh: '设备存储空间不足' },
  errorNoAccess: { en: 'the diary may not open this file or folder', zh: '没有访问该文件或文件夹的权限' },
  errorFileMissing: { en: 'the file is no longer there', zh: '文件已不存在' },
  errorFileDamaged: { en: 'the file is damaged', zh: '文件已损坏' },
  errorNotReadable: { en: 'this can’t be read', zh: '内容无法识别' },
  errorEncoding: { en: 'the text is not written in UTF-8', zh: '文本不是UTF-8编码' },
  errorArchiveEnding: {
    en: 'Must end tar.gz, tgz, tar.bz2, tbz, tar.xz, txz, tar or zip.',
    zh: '文件名须以 tar.gz、tgz、tar.bz2、tbz、tar.xz、txz、tar 或 zip 结尾',
  },
  errorNotThisExport: { en: 'this is no export of that diary', zh: '这不是该日记的导出文件' },
  errorBusy: { en: 'another program is using the file', zh: '文件正被其他程序占用' },
  errorAtWork: {
    en: 'the diary is still syncing, importing or exporting',
    zh: '日记正在同步、导入或导出',
  },
  errorHoldsBackup: { en: 'your backup lies in this folder', zh: '你的备份保存在这个文件夹中' },
  errorNoDevice: { en: 'no device for it was found', zh: '未找到可用的设备' },
  errorNoNetwork: { en: 'there is no connection', zh: '网络无法连接' },
  errorTooSlow: { en: 'no answer came in time', zh: '等待超时' },
  errorNoServer: { en: 'no server is set up', zh: '未设置服务器' },
  errorServer: { en: 'the server gives no proper answer', zh: '服务器没有正确回应' },
  errorOtherPort: {
    en: 'the drive sends you back to the diary’s usual port, but it runs at another one. End what runs there, and start the diary without PORT',
    zh: '云盘授权后会返回日记的默认端口，但日记正运行在其他端口。请关闭占用默认端口的程序，并在不设置PORT的情况下重新启动日记',
  },
  errorSignedOut: { en: 'the session has expired, please sign in again', zh: '登录状态已过期，请重新登录' },
  errorStopped: { en: 'the diary has stopped', zh: '日记已停止运行' },
  errorLocked: { en: 'the diary is locked', zh: '日记已上锁' },
  errorUnexpected: { en: 'something unexpected happened', zh: '发生了意外情况' },
} as const
