import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PermissionHelper } from './permission_helper.ts'
import { PermissionService } from './permission_service.ts'

const said: string[] = []

/** A browser with this permission, and a person who answers its question so. */
function browserThat({ holds, allows }: { holds: boolean; allows: boolean }) {
  vi.spyOn(PermissionService, 'isHeld').mockResolvedValue(holds)
  vi.spyOn(PermissionService, 'request').mockImplementation(async () => {
    said.push('question')
    return allows
  })
}

beforeEach(() => {
  said.length = 0
  NavigationHelper.showGotWarn = async () => {
    said.push('explanation')
    return false
  }
  NavigationHelper.showWarn = () => {
    said.push('way to the settings')
    return new Promise(() => {})
  }
})

afterEach(() => vi.restoreAllMocks())

test.each([
  { holds: true, allows: false, answer: true, hears: [] },
  { holds: false, allows: true, answer: true, hears: ['explanation', 'question'] },
  { holds: false, allows: false, answer: false, hears: ['explanation', 'question', 'way to the settings'] },
])('held: $holds, allowed: $allows gives $answer', async ({ answer, hears, ...browser }) => {
  browserThat(browser)
  // The caller goes on while the last dialog still stands.
  expect(await PermissionHelper.checkCameraPermission()).toBe(answer)
  expect(said).toEqual(hears)
})
