/** The lock is drawn with these, and they are answered at once. */
const drawing = new Set([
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
 * By these a page that was open hands in what was being written when the lock came down, and the diary goes on to the other
 * devices. They are answered when it is open again, since an answer may say what others have written.
 */
const handingIn = new Set(['diaryPieceDao.saveDiary', 'media.saveToLocal', 'sync.syncIfDue'])

/** Which calls a locked diary takes. All others wait in the page until it is open, and the core refuses them. */
export const CallsWhileLocked = {
  isAnswered: (call: string): boolean => drawing.has(call),
  isTaken: (call: string): boolean => drawing.has(call) || handingIn.has(call),
}
