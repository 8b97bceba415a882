/** Calls that the lock screen needs. The core answers them even while the app is locked. */
const lockScreenCalls = new Set([
  'session.start',
  'lock.state',
  'lock.close',
  'lock.open',
  'lock.askKey',
  'lock.openByKey',
  'errors.report',
  'errors.reportFatalError',
  'errors.setCurrentScreen',
])

/**
 * Calls by which an open page saves what was being written when the app was locked, and by which syncing goes on. They run, but
 * are only answered after unlocking, since the answer may contain what other devices have written.
 */
const savingCalls = new Set(['diaryPieceDao.saveDiary', 'media.saveToLocal', 'sync.syncIfDue'])

/**
 * Which calls the core accepts while the app is locked. The page holds back all others until it is unlocked, and the core
 * refuses them.
 */
export const CallsWhileLocked = {
  isAnswered: (call: string): boolean => lockScreenCalls.has(call),
  isAccepted: (call: string): boolean => lockScreenCalls.has(call) || savingCalls.has(call),
}
