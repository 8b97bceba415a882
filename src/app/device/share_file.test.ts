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
/** Simulates a share sheet that refuses to open once, because the user's last touch was too long ago. */
const failOnce = () => vi.fn(async () => {}).mockImplementationOnce(failWith('NotAllowedError'))

test.each([
  { why: 'the share sheet opens', can: true, share: async () => {}, goesToAlbum: false },
  { why: 'the user closes the share sheet', can: true, share: failWith('AbortError'), goesToAlbum: false },
  { why: 'the share sheet needs another tap', can: true, share: failOnce(), goesToAlbum: false },
  { why: 'the share sheet never opens', can: true, share: failWith('NotAllowedError'), goesToAlbum: true },
  { why: 'the browser shares no such file', can: false, share: failWith('TypeError'), goesToAlbum: true },
])(
  'saves a file that is shared to the album only if nothing else works: $why',
  async ({ can, share, goesToAlbum }) => {
    vi.stubGlobal('navigator', { canShare: () => can, share })
    NavigationHelper.showWarn = async () => true
    await shareFile(new File(['a'], 'a.png', { type: 'image/png' }))
    expect(saveToDevice.saveToAlbum).toHaveBeenCalledTimes(goesToAlbum ? 1 : 0)
  },
)
