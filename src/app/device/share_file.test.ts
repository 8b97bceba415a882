import { afterEach, expect, test, vi } from 'vitest'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import * as saveToDevice from './save_to_device.ts'
import { shareFile } from './share_file.ts'

vi.mock('./save_to_device.ts', () => ({ saveToAlbum: vi.fn(async () => '/album/a.png') }))

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

const failWith = (name: string) => () => Promise.reject(new DOMException('', name))
/** A share sheet that refuses to open once, because the last touch was too long ago. */
const failOnce = () => vi.fn(async () => {}).mockImplementationOnce(failWith('NotAllowedError'))

test.each([
  { browser: 'has a share sheet', can: true, share: async () => {}, goesToAlbum: false },
  { browser: 'had it closed', can: true, share: failWith('AbortError'), goesToAlbum: false },
  { browser: 'waited too long', can: true, share: failOnce(), goesToAlbum: false },
  { browser: 'never lets it open', can: true, share: failWith('NotAllowedError'), goesToAlbum: true },
  { browser: 'shares no such file', can: false, share: failWith('TypeError'), goesToAlbum: true },
])('a browser that $browser', async ({ can, share, goesToAlbum }) => {
  vi.stubGlobal('navigator', { canShare: () => can, share })
  NavigationHelper.showWarn = async () => true
  await shareFile(new File(['a'], 'a.png', { type: 'image/png' }))
  expect(saveToDevice.saveToAlbum).toHaveBeenCalledTimes(goesToAlbum ? 1 : 0)
})
