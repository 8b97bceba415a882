import { createServer } from 'node:net'
import { expect, test } from 'vitest'
import { TestAliYun } from '#core/sync/remote/test_drives/test_ali_yun.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { RunningDiary } from './running_diary.ts'

/**
 * Returns a free port for the diary. The test must tell the simulated cloud drive the diary's address before the diary starts.
 */
async function freePort(): Promise<number> {
  const server = createServer()
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as { port: number }
  await new Promise((resolve) => server.close(resolve))
  return port
}

test('a user authorizes Aliyun Drive on its website, returns and syncs', async () => {
  const drive = await new TestAliYun().start()
  const port = await freePort()
  const returnLink = `http://127.0.0.1:${port}/app`
  const env = { PORT: String(port), DIARY_ALI_YUN_HOST: drive.host, DIARY_RETURN_LINK: returnLink }
  const diary = await RunningDiary.start({ env })
  const browser = await (await openBrowser()).newContext({ ...phoneOptions, locale: 'en-GB' })
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  await person.opensSettings('Data management')
  await person.taps('Aliyun Drive sync')
  const other = browser.waitForEvent('page')
  await person.taps('Get authorization')
  await (await other).getByText('Authorization successful').waitFor()

  await person.sees('Nora')
  await person.taps('Sync now')
  await expect.poll(() => drive.files.map(({ name }) => name).at(-1)).toMatch(/_db\.zip$/)
  await browser.close()
  await diary.remove()
})
