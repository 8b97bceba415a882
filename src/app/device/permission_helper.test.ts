/*
 * Checks the order of dialogs around a permission request and the answer the caller gets. Stubs
 * for the permission service and the dialogs write to the shared list `shown`, which each case
 * compares with its expected order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PermissionHelper } from './permission_helper.ts'
import { PermissionService } from './permission_service.ts'

const shown: string[] = []

/** Simulates a browser that has or hasn't granted the permission before, and the user's answer to the browser's question. */
function mockBrowser({ isGranted, allows }: { isGranted: boolean; allows: boolean }) {
  vi.spyOn(PermissionService, 'isGranted').mockResolvedValue(isGranted)
  vi.spyOn(PermissionService, 'request').mockImplementation(async () => {
    shown.push('question')
    return allows
  })
}

beforeEach(() => {
  shown.length = 0
  // Answering false shows that the explanation is no choice: the browser's question follows
  // whatever this dialog returns.
  NavigationHelper.showGotWarn = async () => {
    shown.push('explanation')
    return false
  }
  // This promise never settles, so a check that awaited the last dialog would hang here instead of
  // returning false.
  NavigationHelper.showWarn = () => {
    shown.push('way to the settings')
    return new Promise(() => {})
  }
})

afterEach(() => vi.restoreAllMocks())

test.each([
  { isGranted: true, allows: false, answer: true, dialogs: [] },
  { isGranted: false, allows: true, answer: true, dialogs: ['explanation', 'question'] },
  {
    isGranted: false,
    allows: false,
    answer: false,
    dialogs: ['explanation', 'question', 'way to the settings'],
  },
])(
  'explains why before the browser asks, and how to undo a refusal (already granted: $isGranted, allowed now: $allows)',
  async ({ answer, dialogs, ...browser }) => {
    mockBrowser(browser)
    // The result arrives while the last dialog is still open.
    expect(await PermissionHelper.checkCameraPermission()).toBe(answer)
    expect(shown).toEqual(dialogs)
  },
)
