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
 * Calls by which an open page saves what the user was writing when the app was locked, and by which syncing continues. The core
 * runs them at once but only answers them after unlocking, because an answer may contain text from other devices.
 */
const savingCalls = new Set(['diaryPieceDao.saveDiary', 'media.saveToLocal', 'sync.syncIfDue'])

/**
 * Says which calls the core accepts while the app is locked. The page holds back all other calls until the app is unlocked, and
 * the core refuses them.
 */
export const CallsWhileLocked = {
  isAnswered: (call: string): boolean => lockScreenCalls.has(call),
  isAccepted: (call: string): boolean => lockScreenCalls.has(call) || savingCalls.has(call),
}
