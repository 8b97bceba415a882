/*
 * Runs the metadata reader and the picture download against a fake website on this machine, so
 * that real requests are made without the internet. One server is started before all tests, shared
 * through `web` and closed at the end. The table of paths covers what a page may answer; the tests
 * after it spy on global functions and restore them, because the next test needs the real ones.
 */
import { readdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { FakeWebsites } from '../../../test/fake_websites.ts'
import { fetchMetadata } from './link_metadata.ts'
import { downloadPictureToFolder } from './web_pictures.ts'

let web: FakeWebsites
/**
 * Far longer than the 2000 characters kept of a title. The title is therefore cut, while an icon
 * address of this length is dropped altogether.
 */
const long = 'x'.repeat(100_000)

beforeAll(async () => {
  web = await FakeWebsites.start({
    '/twitter': (_, answer) =>
      answer.end(
        '<meta property="og:title" content=""><meta name="twitter:title" content=" A "><link rel="icon">',
      ),
    '/inline': (_, answer) =>
      answer.end('<title>A</title><link rel="icon" href="data:image/svg+xml,<svg/>">'),
    '/long': (_, answer) => answer.end(`<title>${long}</title><link rel="icon" href="/${long}">`),
  })
})
afterAll(() => web.close())

/**
 * Shared by the rows that serve the same page in different ways. Fields that a row leaves out,
 * such as the icon, aren't checked.
 */
const pears = { title: 'Pears baked with ginger', description: expect.stringContaining('Halve') }

test.each([
  ['/pears', { ...pears, faviconUrl: expect.stringMatching(/:\d+\/pear\.png$/) }],
  ['/gzip', pears],
  ['/br', pears],
  ['/moved', pears],
  ['/endless', pears],
  ['/twitter', { title: 'A', description: null, faviconUrl: 'http://127.0.0.1/favicon.ico' }],
  ['/inline', { title: 'A', faviconUrl: 'http://127.0.0.1/favicon.ico' }],
  ['/long', { title: 'x'.repeat(2000), faviconUrl: 'http://127.0.0.1/favicon.ico' }],
  ['/gone', { title: null, faviconUrl: null }],
  ['/gbk', { title: null }],
  ['/circle', { title: null }],
])('returns what can be read of %s', async (path, about) => {
  const url = web.address(path)
  expect(await fetchMetadata(url)).toMatchObject({ url, type: 'web', coverUrl: null, ...about })
})

test('gives up on a site that never responds', async () => {
  // The signal is aborted from the start, so the request fails at once and the test needn't wait
  // ten seconds.
  const timeout = vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => AbortSignal.abort())
  const url = web.address('/silent')
  expect(await fetchMetadata(url)).toMatchObject({ url, title: null })
  expect(timeout).toHaveBeenCalledWith(10_000)
  timeout.mockRestore()
})

test('downloads a web picture only once and completely, under a safe file name', async () => {
  const folder = await testFolder()
  const link = web.address('/pear.png?x=..%2F..%2Fa')
  const path = await downloadPictureToFolder(link, folder)
  expect(dirname(path)).toBe(folder)
  // Spying starts only after the first download, so a single call here would mean that the stored
  // file wasn't used.
  const fetch = vi.spyOn(globalThis, 'fetch')
  expect(await downloadPictureToFolder(link, folder)).toBe(path)
  expect(fetch).not.toHaveBeenCalled()
  fetch.mockRestore()
  await expect(downloadPictureToFolder(web.address('/gone'), folder)).rejects.toThrow('404')
  // The failed download must leave nothing behind: the one entry is the pear.
  expect(await readdir(folder)).toHaveLength(1)
})

test('sends no request for a text that is no link', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch')
  expect(await fetchMetadata('pears')).toMatchObject({ url: 'pears', title: null })
  expect(fetch).not.toHaveBeenCalled()
  fetch.mockRestore()
})
