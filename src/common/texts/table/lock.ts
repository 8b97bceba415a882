/*
 * English and Chinese wording for the app lock: setting and confirming a password, unlocking by
 * face, fingerprint or passcode, and the messages for someone who can't get in.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * `as const` keeps the exact keys and strings in the type, while `satisfies` checks them against
 * `TextTable` without widening them. In `lockWait`, `{0}` marks where the waiting time goes, so
 * both languages need it.
 */
export const lockTexts = {
  appLock: { en: 'App lock', zh: '应用锁' },
  appLockDesc: { en: 'Prevent diary being read', zh: '防止日记被他人看到' },
  appPasswordLock: { en: 'App passcode', zh: 'APP密码锁' },
  setUp: { en: 'Set', zh: '已设置' },
  faceFingerprintPassword: { en: 'Face ID / fingerprint / passcode', zh: '面部/指纹/密码' },
  autoUseAppLock: { en: 'Unlock with app lock automatically', zh: '自动使用应用锁' },
  autoUseAppLockDesc: {
    en: 'Automatically use the app lock on the unlock page',
    zh: '显示解锁页面时，自动使用应用锁',
  },
  lockAppWhenBackground: { en: 'Lock app when sent to background', zh: '切换后台时锁定APP' },
  appLockSetPassword: { en: 'Set password', zh: '设置密码' },
  appLockConfirmPassword: { en: 'Confirm password', zh: '确认密码' },
  appLockVerifyPassword: { en: 'Verify password', zh: '验证密码' },
  authenticate: { en: 'Auth', zh: '验证身份' },
  plzSetFingerprintOrFaceIdFirst: { en: 'Please set fingerprint or faceId first', zh: '请先设置指纹或人脸' },
  lockWait: { en: 'Try again in {0}', zh: '{0} 后可重试' },
  lockHelp: {
    en: 'Can’t get in? End the diary where you have started it, and run “npm run unlock” there.',
    zh: '进不去了？请在启动日记的地方结束它，然后运行 npm run unlock。',
  },
  error: { en: 'Error', zh: '错误' },
} as const satisfies TextTable
