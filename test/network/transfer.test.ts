import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, vi } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { makeSampleDiary } from '../../tools/make_sample_diary.ts'
import { test } from './multi_device.ts'

const photosIn = async (home: string) =>
  (await readdir(join(home, 'documents/image'))).filter((name) => name.endsWith('.webp')).toSorted()

test('a diary is transferred to another phone, even if that loses the connection for a while', async ({
  network,
  start,
}) => {
  const home = await testFolder()
  await makeSampleDiary(home, { count: 100 })
  const [a, b] = [await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([start(a, 'Anna', home), start(b, 'Ben')])
  await ben.pairsWith(anna)
  await b.limitsSpeed('50mbit')
  const pulled = ben.core.nearby.startLocalNetworkSync('pull')
  await anna.waitsFor(({ transfer }) => transfer?.type === 'push')
  await vi.waitUntil(async () => (await photosIn(ben.diary.home)).length > 20)
  await b.stopsTraffic()
  await sleep(8000)
  await b.restoresTraffic()
  expect(await pulled).toBeNull()
  expect(await photosIn(ben.diary.home)).toEqual(await photosIn(home))
  await anna.waitsFor(({ transfer }) => transfer === null)
  expect((await ben.core.sync.log()).text).not.toContain('❌')
})
