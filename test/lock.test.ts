import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright-core'
import { expect } from 'vitest'
import { connectToCore } from './connect_to_core.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

const heading = 'Verify password'

async function setsCode(person: Person, code = '0427'): Promise<void> {
  await person.opensSettings('Appearance', 'App lock', 'App passcode')
  await person.sees('Set password')
  await person.entersCode(code)
  await person.sees('Confirm password')
  await person.entersCode(code)
  await person.sees('Lock app when sent to background')
}

async function writesEntry(person: Person, text: string): Promise<void> {
  await person.taps('Add diary')
  await person.page.keyboard.type(text)
  await person.taps('Save')
  await person.page.locator('article', { hasText: text }).waitFor()
}

/** Adds a virtual fingerprint sensor to the browser. The test can delete the keys that it has stored. */
async function addFingerprintSensor(page: Page) {
  const device: CDPSession = await page.context().newCDPSession(page)
  await device.send('WebAuthn.enable')
  const { authenticatorId } = await device.send('WebAuthn.addVirtualAuthenticator', {
    options: {
      protocol: 'ctap2',
      transport: 'internal',
      hasResidentKey: true,
      hasUserVerification: true,
      isUserVerified: true,
      automaticPresenceSimulation: true,
    },
  })
  return {
    setVerified: (isUserVerified: boolean) =>
      device.send('WebAuthn.setUserVerified', { authenticatorId, isUserVerified }),
    forget: () => device.send('WebAuthn.clearCredentials', { authenticatorId }),
  }
}

/**
 * Sends all requests that could reveal or change private data, with the access key of the page's browser. Returns the results.
 */
async function makeAllRequests(diary: RunningDiary) {
  const { core, token, socket } = await connectToCore(diary)
  const start = await core.session.start({ timeZone: 'UTC', language: 'en' })
  const calls = [
    core.diaryPieceDao.getDiaries(),
    core.diaryTagDao.getUnDeletedTags(),
    core.settings.reveal('pro_preference'),
    core.settings.put('pro_preference', '{"screenLock":""}'),
    core.lock.removeCode('1234', null),
    core.lock.setCode('1234'),
    core.errors.logs(),
    core.session.shared(),
    core.diaryPieceDao.saveDiary({ id: 'a' } as never, null),
  ]
  const answers = await Promise.all(calls.map((call) => call.then(JSON.stringify, ({ reason }) => reason)))
  const [picture = ''] = await readdir(join(diary.home, 'documents/image'))
  const media = await fetch(new URL(`/media?token=${token}&path=${picture}`, diary.address))
  socket.close()
  return { answers: new Set(answers), session: JSON.stringify(start), media: media.status }
}

test('a locked diary reveals nothing, and its code brings back the entry that was being written', async ({
  diary,
  person,
}) => {
  const { page } = person
  await writesEntry(person, 'The heron is back')
  await setsCode(person)
  expect(await readFile(join(diary.home, 'support/secrets.json'), 'utf8')).not.toContain('0427')

  // From now on the diary has a passcode, so a page is locked after it was loaded.
  await person.reloads()
  await person.sees(heading)
  expect(await page.content()).not.toContain('heron')
  const { answers, session, media } = await makeAllRequests(diary)
  expect([[...answers], media]).toEqual([['errorLocked'], 423])
  expect(session).not.toMatch(/heron|pbkdf2|search_history/)

  await person.taps('Use it here')
  await person.sees(heading)
  await person.entersCode('0428')
  await page.getByRole('img', { name: '0 / 4' }).waitFor()
  await person.entersCode('0427')
  await page.locator('article', { hasText: 'The heron is back' }).waitFor()

  // The diary locks while the user is writing.
  await person.taps('Add diary')
  await page.keyboard.type('It stands in the reeds')
  await person.setsPageVisible(false)
  expect(await page.getByText('reeds').locator('visible=true').count()).toBe(0)
  await expect
    .poll(() => JSON.stringify(diary.rows('SELECT event FROM vomo_diary_piece')))
    .toContain('It stands in the reeds')
  await person.setsPageVisible(true)
  await person.sees(heading)
  await person.goesBack()
  await person.sees(heading)
  await page.keyboard.type('0427')
  await person.seesNoMore(heading)
  await page.keyboard.type(', and waits')
  await person.taps('Save')
  await page.locator('article', { hasText: 'It stands in the reeds, and waits' }).waitFor()
  expect(await page.locator('article', { hasText: 'reeds' }).count()).toBe(1)

  // When the user leaves the app, the home page must be hidden too, even after other pages have covered it.
  await person.setsPageVisible(false)
  expect(await page.locator('article').locator('visible=true').count()).toBe(0)
  await person.setsPageVisible(true)
  await person.entersCode('0427')
  await person.seesNoMore(heading)

  // The passcode is also needed to remove the lock.
  await person.opensSettings('Appearance', 'App lock', 'App passcode')
  await person.entersCode('0427')
  await person.sees('Not set')
  await person.reloads()
  await page.locator('article', { hasText: 'heron' }).waitFor()
})

test('text that was being typed when the diary locked is saved exactly once, even if the locked page is closed', async ({
  diary,
  browser,
  person,
}) => {
  await setsCode(person)
  await person.goesHome()
  await person.taps('Add diary')
  await person.page.keyboard.type('The tide took')
  await expect.poll(() => JSON.stringify(diary.rows('SELECT event FROM vomo_diary_piece'))).toContain('tide')
  await person.page.keyboard.type(' my left boot')
  await person.setsPageVisible(false)
  await expect
    .poll(() => JSON.stringify(diary.rows('SELECT event FROM vomo_diary_piece')))
    .toContain('The tide took my left boot')
  await person.page.close()

  const next = new Person(await browser.newPage())
  await next.opens(diary)
  await next.entersCode('0427')
  const entry = next.page.locator('article', { hasText: 'The tide took' })
  await entry.getByText('The tide took my left boot').waitFor()
  await next.waits(1000)
  expect(await entry.count()).toBe(1)
})

test('a phone that sleeps while its user picks a photo locks the diary', async ({ person }) => {
  await setsCode(person)
  await person.goesHome()
  await person.taps('Add diary')
  await person.addsPhotos('Album', [], async () => {
    await person.setsPageVisible(false)
    // During the sleep only the clock goes on: timers and `performance.now()` stand still.
    await person.page.evaluate(() => {
      const wokenAt = Date.now() + 3_600_000
      Date.now = () => wokenAt
    })
    await person.setsPageVisible(true)
    await person.sees(heading)
  })
})

test('a photo that was requested while the diary was locked appears after unlocking', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await person.taps('Save')
  await setsCode(person)
  await person.goesHome()
  await person.setsPageVisible(false)
  await person.setsPageVisible(true)
  await person.sees(heading)
  // The phone is rotated, so the page requests the photo in another size. The locked core refuses that.
  const refused = page.waitForResponse((response) => response.request().method() === 'HEAD')
  await page.setViewportSize({ width: 844, height: 390 })
  expect((await refused).status()).toBe(423)
  await person.entersCode('0427')
  await person.seesNoMore(heading)
  const shown = page.locator('article img[src*="/media"]').first()
  await expect
    .poll(() => shown.evaluate((picture: HTMLImageElement) => picture.naturalWidth))
    .toBeGreaterThan(0)
})

test('a locked page says that the core has stopped, and unlocks when it is back', async ({
  diary,
  person,
}) => {
  await setsCode(person)
  await person.setsPageVisible(false)
  await person.setsPageVisible(true)
  await diary.stop('SIGKILL')
  // Nothing must cover the message, otherwise this trial click fails.
  await person.page.getByText('The diary has stopped').click({ trial: true })
  await person.entersCode('0427')
  await diary.start()
  await person.seesNoMore(heading)
})

test('the waiting time after wrong codes survives a reload and a restart of the core', async ({
  diary,
  person,
}) => {
  await setsCode(person)
  const { core, socket } = await connectToCore(diary)
  await core.session.start({ timeZone: 'UTC', language: 'en' })
  const tried = await Promise.all(['1111', '2222', '3333', '0427'].map((code) => core.lock.open(code)))
  expect(tried.map(({ succeeded }) => succeeded)).toEqual([false, false, false, false])
  for (let wrong = 0; wrong < 3; wrong++) {
    const { wait } = await core.lock.state()
    await new Promise((resolve) => setTimeout(resolve, wait))
    await core.lock.open('4444')
  }
  const end = performance.now() + (await core.lock.state()).wait
  socket.close()
  await diary.stop('SIGKILL')
  await diary.start()
  await person.reloads()
  // On a slow computer, the restart may have taken longer than the wait after wrong passcodes.
  const isHeldBack = async () =>
    performance.now() > end || (await person.page.getByText('Try again in 00:0').isVisible())
  await expect.poll(isHeldBack).toBe(true)
  await person.sees(heading)
  await person.entersCode('0427')
  await person.seesNoMore(heading)
})

test('the device’s fingerprint sensor unlocks the diary, and the passcode still works without it', async ({
  person,
}) => {
  const { page } = person
  const sensor = await addFingerprintSensor(page)
  const toggle = page.getByRole('switch', { name: 'App lock', exact: true })
  await setsCode(person)
  await toggle.click()
  await page.getByRole('switch', { name: 'Unlock with app lock automatically' }).waitFor()
  const leavesAndReturns = async () => {
    await person.setsPageVisible(false)
    await page
      .getByText(heading)
      .or(page.getByText('Auth', { exact: true }))
      .waitFor()
    await person.setsPageVisible(true)
  }
  // The app asks the fingerprint sensor by itself, without a tap.
  await leavesAndReturns()
  await person.seesNoMore(heading)

  await sensor.setVerified(false)
  await leavesAndReturns()
  await person.waits(500)
  await person.sees(heading)
  await sensor.setVerified(true)
  await person.taps('Auth')
  await person.seesNoMore(heading)

  // Without the passcode, the fingerprint sensor is the only way to unlock the diary. So the user must first show that it
  // works. Until then the page stays open and the passcode stays set.
  await sensor.setVerified(false)
  await person.taps('App passcode')
  await person.entersCode('0427')
  await page.getByRole('img', { name: '0 / 4' }).waitFor()
  await sensor.setVerified(true)
  await person.entersCode('0427')
  await person.sees('Not set')
  await page.getByRole('switch', { name: 'Unlock with app lock automatically' }).click()
  await leavesAndReturns()
  await person.taps('Auth')
  await toggle.waitFor()

  await person.taps('App passcode')
  for (let time = 0; time < 2; time++) await person.entersCode('0427')
  await person.sees('Lock app when sent to background')
  await sensor.forget()
  await leavesAndReturns()
  await person.taps('Auth')
  await person.waits(500)
  await person.entersCode('0427')
  await person.seesNoMore(heading)
  await toggle.click()
  await person.entersCode('0427')
  await expect.poll(() => toggle.getAttribute('aria-checked')).toBe('false')
  await person.sees('Set')
})
