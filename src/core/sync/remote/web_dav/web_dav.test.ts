import { mkdir, readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { account, startWebDav } from './test_server.ts'

const success = { succeeded: true }

test.each(['Basic', 'Digest'] as const)('two devices meet on a server that asks by %s', async (kind) => {
  const folder = await testFolder()
  await mkdir(join(folder, 'Ann 的 dav'))
  const port = await startWebDav(folder, kind)
  const options = {
    preference: { webDAVSync: true },
    webDav: { ...account, url: `http://127.0.0.1:${port}/Ann 的 dav/` },
  }
  const phone = await testDevice('Phone', options)
  const tablet = await testDevice('Tablet', options)
  expect(await phone.api.sync.checkConfig('webDav')).toEqual({ succeeded: true, words: '配置正常' })
  await phone.write('a', 'sunny', 'sea 海 100%20 &.jpg')
  expect(await phone.sync()).toMatchObject(success)
  await tablet.write('b', 'rain', 'tea.jpg')
  expect(await tablet.sync()).toMatchObject(success)
  expect(await phone.sync()).toMatchObject(success)
  for (const { moods, image } of [phone, tablet]) {
    expect(moods()).toEqual(['a sunny', 'b rain'])
    expect(await readFile(image('sea 海 100%20 &.jpg'), 'utf8')).toBe('sea 海 100%20 &.jpg')
  }
  const wrong = await testDevice('Wrong', { ...options, webDav: { ...options.webDav, password: 'hush' } })
  expect(await wrong.sync()).toMatchObject({ succeeded: false, reconfigure: true })
  for (const device of [phone, wrong]) expect(await device.readLogs()).not.toMatch(/secret|hush|bm9yYT/)
  const stored = await readdir(join(folder, 'Ann 的 dav/VomoDiary/Data/Image'))
  expect(stored.toSorted()).toEqual(['sea 海 100%20 &.jpg', 'tea.jpg'])
})
