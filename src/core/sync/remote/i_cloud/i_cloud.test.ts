import { copyFile, mkdir, readdir, readFile, rm, stat, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { ICloudDataController, noICloud, PlatformError } from './i_cloud_data_controller.ts'

const config = SyncConfig.iCloud.of({
  ...{ deviceName: 'Phone', dbFilePrefix: 'CalvorinDiary', rootDir: 'Data', mediaDir: 'Data/Image' },
  ...{ filterSelf: false, containerId: 'box' },
})

/** Opens an iCloud container for tests that stores its files in a local folder. */
async function openContainer() {
  const box = await testFolder()
  const found = async (path: string) => {
    const facts = await stat(join(box, path)).catch(() => {
      throw new PlatformError('E_FNF', 'gone')
    })
    return { path, size: facts.size, createTime: facts.mtimeMs }
  }
  return new ICloudDataController({
    async gather() {
      const entries = await readdir(box, { recursive: true, withFileTypes: true })
      const files = entries.filter((entry) => entry.isFile())
      return Promise.all(
        files.map(({ parentPath, name }) => found(join(parentPath, name).slice(box.length + 1))),
      )
    },
    async upload(_, file, path) {
      await mkdir(dirname(join(box, path)), { recursive: true })
      await copyFile(file, join(box, path))
    },
    async download(_, path, file) {
      await found(path)
      await copyFile(join(box, path), file)
    },
    delete: (_, path) => rm(join(box, path)),
  })
}

test('stores files in iCloud, and reports a missing one', async () => {
  const folder = await testFolder()
  const cloud = await openContainer()
  await cloud.init(config)
  await writeFile(join(folder, 'sea 海.jpg'), 'sea')
  await cloud.uploadFile(join(folder, 'sea 海.jpg'), config.mediaDir)
  const [file] = await cloud.getFiles()
  if (!file) throw new Error('Nothing has arrived')
  expect(file).toMatchObject({ path: 'Data/Image/sea 海.jpg', name: 'sea 海.jpg', size: 3 })
  await cloud.downloadFile(file, join(folder, 'back.jpg'))
  expect(await readFile(join(folder, 'back.jpg'), 'utf8')).toBe('sea')
  await cloud.deleteFile(file)
  await expect(cloud.downloadFile(file, join(folder, 'back.jpg'))).rejects.toThrow('iCloud has no such file')
})

test('refuses to sync on a device without iCloud', async () => {
  await expect(new ICloudDataController(noICloud).init(config)).rejects.toMatchObject({
    type: 'invalidConfig',
  })
})
