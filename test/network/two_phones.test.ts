import { spawn } from 'node:child_process'
import { expect, onTestFinished } from 'vitest'
import { openBrowser, Person, phoneOptions } from '../person.ts'
import { RunningDiary } from '../running_diary.ts'
import { test } from './multi_device.ts'
import type { NamespaceHost } from './namespace_network.ts'

/** Writes an entry and opens the page on which devices find each other. */
async function writesAndOpensNearby(host: NamespaceHost, name: string): Promise<Person> {
  const diary = await RunningDiary.start({ host })
  onTestFinished(() => diary.remove())
  const context = await (await openBrowser()).newContext({
    ...phoneOptions,
    locale: 'en-GB',
    reducedMotion: 'reduce',
  })
  onTestFinished(() => context.close())
  const person = new Person(await context.newPage())
  await person.opens(diary)
  await person.taps('Add diary')
  await person.page.keyboard.type(`${name} was here`)
  await person.taps('Save')
  await person.sees(`${name} was here`)
  await person.opensSettings('Data management', 'Quick device switch')
  await person.taps('This device name')
  await person.types(name, 'Device name')
  await person.taps('Done')
  return person
}

test('two phones in one Wi-Fi merge their diaries after both users have agreed', async ({ network }) => {
  const [a, b] = [await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([writesAndOpensNearby(a, 'Anna'), writesAndOpensNearby(b, 'Ben')])

  await ben.taps(`${a.address}:45999`)
  const answersRequest = async (answer: string) => {
    await anna.readsDialog('Pairing request')
    const digits = anna.page.getByText(/^\d{3} \d{3}$/).locator('visible=true')
    await ben.sees(await digits.last().innerText())
    await anna.taps(answer)
  }
  await answersRequest('Decline')
  await ben.sees('Pairing failed')
  await ben.taps('Retry')
  await answersRequest('Accept')
  await anna.sees('Confirm this number on the other device.')
  expect(await anna.page.getByText('Start sync').count()).toBe(0)
  await ben.taps('Same number')
  await anna.sees('Paired. You can sync data now')
  await ben.taps('Start sync')
  await ben.taps('Two-way')
  await anna.sees('Sync success')

  for (const person of [anna, ben]) {
    for (let page = 0; page < 4; page++) await person.goesBack()
    await person.sees('Anna was here')
    await person.sees('Ben was here')
  }
})

/**
 * Starts a program that calls itself Anna and accepts every pairing at once. Like earlier app versions, it shows no digits. It
 * sends no key either, so the other device recognizes it by its address.
 */
function startImpostor({ entry }: NamespaceHost): void {
  const answer = JSON.stringify({ alias: 'Anna', fingerprint: 'stranger', status: 'approved', token: '' })
  const program = `require('node:http').createServer((_, response) => response.end('${answer}')).listen(45999)`
  const [command = '', ...options] = [...entry, process.execPath, '-e', program]
  const impostor = spawn(command, options)
  onTestFinished(() => void impostor.kill())
}

test('a device that shows no digits has no access until the user confirms to have accepted there', async ({
  network,
}) => {
  const [a, b] = [await network.join(), await network.join()]
  startImpostor(a)
  const ben = await writesAndOpensNearby(b, 'Ben')
  const request = `fetch('http://${b.address}:45999/files').then(({status})=>console.log(status))`
  const requestStatus = async () => (await a.run([process.execPath, '-e', request])).trim()
  const asksForPairing = async () => {
    await ben.taps(`${a.address}:45999`)
    await ben.sees('Did you accept on "Anna"?')
    expect(await requestStatus()).toBe('403')
  }
  await asksForPairing()
  await ben.taps('Cancel')
  await ben.page.getByText('Pairing status').waitFor({ state: 'detached' })
  expect(await requestStatus()).toBe('403')
  await asksForPairing()
  await ben.taps('I accepted')
  await ben.sees('Paired. You can sync data now')
  expect(await requestStatus()).toBe('200')
})
