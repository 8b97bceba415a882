import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'

test('a recording continues after the core was killed, and is recovered after the page was closed', async ({
  person,
  diary,
}) => {
  const { page } = person
  const folder = join(diary.home, 'documents/record')
  const seconds = async () => {
    const [name = ''] = await readdir(folder).catch(() => [])
    return name && (await readFile(join(folder, name))).readUInt32LE(40) / (44_100 * 4)
  }
  await page.context().grantPermissions(['microphone'])
  await person.taps('Add diary')
  await person.taps('Record')
  await person.taps('Tap to start recording')
  await expect.poll(seconds).toBeGreaterThan(1)
  await diary.stop('SIGKILL')
  await diary.start()
  await expect.poll(seconds).toBeGreaterThan(4)

  await page.goto('about:blank')
  await person.opens(diary)
  await person.readsDialog('cut short')
  await person.taps('New diary')
  await page.getByRole('button', { name: '.wav' }).last().click()
  await person.taps('Preview')
  await person.taps('Play')
  const player = page.getByRole('slider', { name: 'Playback position' })
  await expect.poll(() => player.inputValue().then(Number)).toBeGreaterThan(0.5)
})

test('a recording contains what was said while the core was stopped, and after the microphone was lost and resumed', async ({
  person,
  diary,
}) => {
  const { page } = person
  await page.context().grantPermissions(['microphone'])
  await page.evaluate(() => {
    const devices = navigator.mediaDevices
    const ask = devices.getUserMedia.bind(devices)
    devices.getUserMedia = async (wanted) => {
      const stream = await ask(wanted)
      const unplugMicrophone = () => {
        for (const track of stream.getTracks()) {
          track.stop()
          track.dispatchEvent(new Event('ended'))
        }
      }
      return Object.assign(window, { unplugMicrophone }) && stream
    }
  })
  await person.taps('Add diary')
  await person.taps('Record')
  await person.taps('Tap to start recording')
  await person.sees('00:02')
  await page.evaluate(() => (window as unknown as { unplugMicrophone(): void }).unplugMicrophone())
  await person.taps('Resume')
  await person.sees('00:04')
  await diary.stop('SIGKILL')
  await person.sees('00:07')
  await person.taps('Tap to stop recording')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await diary.start()
  await page.getByRole('button', { name: 'Delete' }).waitFor()
  const rows = () => diary.rows<{ path: string }>('SELECT path FROM diary_media')
  await expect.poll(rows).toHaveLength(1)
  const sound = (await readFile(join(diary.home, 'documents/image', rows()[0]?.path ?? ''))).subarray(44)
  const second = 44_100 * 4
  expect(sound.length / second).toBeGreaterThan(6)
  // The last two seconds of the recording aren't silent, because the fake microphone beeps once a second.
  expect(sound.subarray(-2 * second).some((byte) => byte !== 0)).toBe(true)
})

test('cancelling while the microphone is being requested switches it off again', async ({ person }) => {
  const { page } = person
  await page.context().grantPermissions(['microphone'])
  await person.taps('Add diary')
  await person.taps('Record')
  await page.evaluate(() => {
    const devices = navigator.mediaDevices
    const ask = devices.getUserMedia.bind(devices)
    devices.getUserMedia = async (wanted) => {
      await new Promise((late) => setTimeout(late, 500))
      const stream = await ask(wanted)
      document.title = 'asked'
      for (const track of stream.getTracks()) {
        const stop = track.stop.bind(track)
        track.stop = () => {
          document.title = 'over'
          stop()
        }
      }
      return stream
    }
  })
  await person.taps('Tap to start recording')
  await person.taps('Cancel')
  await expect.poll(() => page.title()).toBe('over')
})
