/*
 * Tests how chosen media are split between the album and a folder, and what the user is told
 * afterwards. A fake transport records each call to the core in `calls` and answers by the look of
 * the path, while the folder picker, the message dialog and the Android download are mocked.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { copyToAndroidDownloads } from './copy_to_android_downloads.ts'
import { FilePickerHelper } from './file_picker_helper.ts'
import { FileHelper } from './save_media_files.ts'

vi.mock('./copy_to_android_downloads.ts', () => ({ copyToAndroidDownloads: vi.fn() }))

const calls: unknown[][] = []
const isWebLink = (path: string) => path.startsWith('http')
const media = (path: string, mediaType: MediaType) => ({ path, name: path, mediaType })

/**
 * Sorts paths as the core's answer would: of `a.jpg`, a web link and `gone.jpg`, the first is
 * saved, the second is a web link and the third is missing.
 */
function toSaveResult(paths: readonly string[]) {
  const missing = paths.filter((path) => path.startsWith('gone'))
  const saved = paths.filter((path) => !isWebLink(path) && !missing.includes(path))
  return { saved, webLinks: paths.filter(isWebLink), missing }
}

beforeEach(() => {
  // The expected messages below are English texts, so the language has to be set before each test.
  setCurrentLanguage('en')
  calls.length = 0
  NavigationHelper.showGotWarn = vi.fn(() => Promise.resolve(true))
  vi.spyOn(FilePickerHelper, 'pickDir').mockResolvedValue('/usb')
  setCallTransport(async (name, args) => {
    calls.push([name, ...args])
    // The album call passes plain paths first; the folder call passes the folder first and then
    // objects with a path.
    if (name === 'files.saveToAlbum') return toSaveResult(args[0] as string[])
    return toSaveResult((args[1] as { path: string }[]).map(({ path }) => path))
  })
})

afterEach(() => {
  vi.restoreAllMocks()
  setCurrentLanguage('zh')
})

test('photos and videos are saved to the album, other files to the chosen folder, and a message says what was left out', async () => {
  await FileHelper.saveMediasToLocal([
    media('a.jpg', 'image'),
    media('b.wav', 'audio'),
    media('https://example.com/c.jpg', 'image'),
    media('gone.jpg', 'image'),
    media('d.jpg', 'livePhoto'),
    media('e.pdf', 'file'),
  ])
  expect(calls).toEqual([
    ['files.saveToAlbum', ['a.jpg', 'https://example.com/c.jpg', 'gone.jpg', 'd.jpg']],
    [
      'files.saveMedia',
      '/usb',
      [
        { path: 'b.wav', name: 'b.wav' },
        { path: 'e.pdf', name: 'e.pdf' },
      ],
    ],
  ])
  // Four items went to the album call, but only `a.jpg` and `d.jpg` count as saved; the link and
  // the missing file get lines of their own.
  expect(NavigationHelper.showGotWarn).toHaveBeenCalledExactlyOnceWith({
    content: [
      '2 image(s) or video(s) saved to album',
      '2 file(s) saved to the selected folder',
      '1 web link(s) not saved',
      '1 file(s) not saved: no longer on this device',
    ].join('\n'),
  })
})

test('for pictures alone no folder is chosen', async () => {
  await FileHelper.saveMediasToLocal([media('a.jpg', 'image')])
  expect(FilePickerHelper.pickDir).not.toHaveBeenCalled()
  expect(NavigationHelper.showGotWarn).toHaveBeenCalledWith({
    title: '1 image(s) or video(s) saved to album',
  })
})

test('a video that is saved to a folder and the album is downloaded to a phone once, under its own name', async () => {
  // The module mock is shared by the whole file, so calls from earlier tests are dropped before
  // counting.
  vi.mocked(copyToAndroidDownloads).mockClear()
  await FileHelper.saveMediaToLocal('a.mp4', 'video', 'waves.mp4')
  // Waits for both saves to reach the core, as the second may still be under way when the first
  // promise resolves.
  await vi.waitFor(() => expect(calls).toHaveLength(2))
  expect(vi.mocked(copyToAndroidDownloads).mock.calls.map(([, name]) => name)).toEqual(['waves.mp4'])
})

test('a save that fails is reported as a failure', async () => {
  setCallTransport(() => Promise.reject(Object.assign(new Error('write'), { code: 'ENOSPC' })))
  await FileHelper.saveMediasToLocal([media('a.jpg', 'image')])
  // A failure appears only as a toast, whose text is derived from the error code.
  expect(NavigationHelper.showGotWarn).not.toHaveBeenCalled()
  expect(toast.value.text).toBe('Save failed: no space is left on this device')
})
