import { afterEach, expect, test, vi } from 'vitest'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import * as copies from './save_to_device.ts'
import { shareFile } from './share_file.ts'

vi.mock('./save_to_device.ts', () => ({ saveToAlbum: vi.fn(async () => '/album/a.png') }))

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

const failing = (name: string) => () => Promise.reject(new DOMException('', name))
/** A share sheet that opens only soon after a touch. */
const laterTouch = () => vi.fn(async () => {}).mockImplementationOnce(failing('NotAllowedError'))

test.each([
  { browser: 'has a share sheet', can: true, share: async () => {}, goesToAlbum: false },
  { browser: 'had it closed', can: true, share: failing('AbortError'), goesToAlbum: false },
  { browser: 'waited too long', can: true, share: laterTouch(), goesToAlbum: false },
  { browser: 'never lets it open', can: true, share: failing('NotAllowedError'), goesToAlbum: true },
  { browser: 'shares no such file', can: false, share: failing('TypeError'), goesToAlbum: true },
])('a browser that $browser', async ({ can, share, goesToAlbum }) => {
  vi.stubGlobal('navigator', { canShare: () => can, share })
  NavigationHelper.showWarn = async () => true
  await shareFile(new File(['a'], 'a.png', { type: 'image/png' }))
  expect(copies.saveToAlbum).toHaveBeenCalledTimes(goesToAlbum ? 1 : 0)
})
