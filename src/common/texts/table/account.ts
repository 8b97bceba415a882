/*
 * Holds the English and Chinese wording for everything around the user's account: signing in,
 * registering, resetting a forgotten password, editing the profile, logging out and deleting the
 * account. It is plain data, one constant object in which each key leads to a pair of texts, `en`
 * and `zh`. The groups follow the stages of an account's life, and the last one runs from the
 * warnings through a countdown label and a final question to the notice of success.
 */
import type { TextTable } from '#common/texts/text_table.ts'

/**
 * `satisfies` checks the entries against `TextTable` but keeps the exact keys and literal texts in
 * the type, which an annotation would widen; `as const` makes them readonly for the compiler only,
 * without freezing the object. `{0}` marks the place of a value, so `cancelAccountCountdown` with
 * 5 reads "Delete (5)" or "注销(5)". Keep such a mark in both languages when rewording, or one of
 * them loses the value. The `\n\n` in `cancelAccountConfirmContent` sets its last sentence apart
 * after a blank line, and `noAccountYet` ends in a space in both languages.
 */
export const accountTexts = {
  // Signing in and signing up
  login: { en: 'Login', zh: '登录' },
  register: { en: 'Register', zh: '注册' },
  email: { en: 'Email', zh: '邮箱' },
  hintUsernameEmptyError: { en: 'Username cannot be empty', zh: '邮箱不能为空' },
  invalidEmailFormat: { en: 'Invalid email format', zh: '邮箱格式不正确' },
  password: { en: 'Password', zh: '密码' },
  hintPassword: {
    en: 'Letters, numbers or symbols with at least 6 characters',
    zh: '6位以上字母、数字或符号',
  },
  hintPasswordEmptyError: { en: 'Password cannot be empty', zh: '密码不能为空' },
  passwordVerify: { en: 'Password Verification', zh: '确认密码' },
  hintPasswordMore: { en: 'Please enter password again', zh: '请再次输入密码' },
  hintPasswordDifferent: { en: 'Passwords do not match', zh: '两次输入的密码不一致' },
  noAccountYet: { en: 'No account yet? ', zh: '还没有账号? ' },
  alreadyHaveAccount: { en: 'Already have an account', zh: '已有账号? ' },
  loginNow: { en: 'Login Now', zh: '登录成功' },
  registerNow: { en: 'Register Now', zh: '注册成功' },
  loginExpired: { en: 'Session expired, please sign in again', zh: '登录状态已过期，请重新登录' },

  // Forgotten password
  forgotPassword: { en: 'Forgot password?', zh: '忘记密码？' },
  resetPassword: { en: 'Reset password', zh: '重置密码' },
  getVerificationCode: { en: 'Get code', zh: '获取校验码' },
  sixDigitVerificationCode: { en: '6-digit code', zh: '6位校验码' },
  sixDigitVerificationCodeError: { en: '6-digit code', zh: '6位校验码' },
  newPassword: { en: 'New password', zh: '新密码' },
  reset: { en: 'Reset', zh: '重置' },
  resetSuccess: { en: 'Reset successful', zh: '重置成功' },
  goLoginNow: { en: 'Go to login', zh: '现在去登录吗？' },

  // Profile
  nickname: { en: 'Nickname', zh: '昵称' },
  inputNicknameHint: { en: 'Plz input nickname', zh: '请输入昵称' },
  sign: { en: 'Sign', zh: '签名' },
  inputSignHint: { en: 'Plz input sign', zh: '请输入签名' },
  birthday: { en: 'Birthday', zh: '生日' },
  birthdayPrivacyHint: {
    en: 'Calvorin Diary will not collect your birthday. It is only used to wish you a happy birthday on that day.',
    zh: 'Calvorin日记不会收集你的生日信息，仅会在当天祝你生日快乐',
  },
  user: { en: 'User', zh: '账号' },
  accountSyncNotice: {
    en: 'Your account does not sync diary data. Set up data backup under Settings - Data management.',
    zh: '账号不会同步日记数据，如需备份数据，请前往设置-数据管理',
  },
  logout: { en: 'Logout', zh: '退出登录' },
  confirmLogoutTitle: { en: 'Log out?', zh: '确定退出登录吗？' },

  // Deleting the account
  deactivateAccount: { en: 'Delete account', zh: '注销账号' },
  actionIrreversible: { en: 'This action cannot be undone', zh: '注销操作不可撤销' },
  cancelAccountIrreversibleDesc: {
    en: 'Deleting your account is irreversible. Once deleted, all data will be permanently cleared. Proceed with caution.',
    zh: '账号一旦注销便无法恢复，账号资料会被永久清除，请谨慎操作',
  },
  permanentlyCanceledCannotLogin: { en: 'Permanent deletion, no login', zh: '永久注销，无法登录' },
  permanentlyCanceledCannotLoginDesc: {
    en: 'Once the account is deleted, you will not be able to log in with it again.',
    zh: '账号注销后，将无法再用它登录',
  },
  cancelAccountCountdown: { en: 'Delete ({0})', zh: '注销({0})' },
  secondaryConfirmation: { en: 'Final confirmation', zh: '最后确认' },
  cancelAccountConfirmContent: {
    en: 'You understand the consequences of deleting your account and are choosing to delete the current Calvorin Diary account ({0}).\n\nIf you are still unsure, tap Cancel.',
    zh: '您已了解并明确注销带来的后果，并主动注销当前Calvorin日记账户({0})。\n\n如果您还不确定，请点击取消。',
  },
  cancelAccountNow: { en: 'Delete now', zh: '立即注销' },
  cancelAccountSuccess: { en: 'Account deleted', zh: '账号已注销' },
} as const satisfies TextTable
