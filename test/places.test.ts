import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, onTestFinished, test } from 'vitest'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { RunningDiary } from './running_diary.ts'

const paris = {
  GPSLatitudeRef: 'N',
  GPSLatitude: '48/1 51/1 30/1',
  GPSLongitudeRef: 'E',
  GPSLongitude: '2/1 20/1 50/1',
}

test('a new entry gets the current place, can take that of a photo, and shows it on a map', async () => {
  const diary = await RunningDiary.start()
  await diary.stop()
  const wishes = {
    auto_location_on_new_diary: true,
    [onboardingSeenKey]: true,
    location_upgrade_hint_shown: true,
    diary_preference: JSON.stringify({ autoReadImageLocation: true, agreePrivacy: true, locale: 'en' }),
  }
  await writeFile(join(diary.home, 'support/preferences.json'), JSON.stringify(wishes))
  await diary.start()
  const context = await (await openBrowser()).newContext({ ...phoneOptions, locale: 'en' })
  onTestFinished(async () => {
    await context.close()
    await diary.remove()
  })
  await context.route('https://www.google.com/**', (route) => route.fulfill({ body: 'a map' }))
  await context.setGeolocation({ latitude: 48.1372, longitude: 11.5755, accuracy: 20 })
  const person = new Person(await context.newPage())
  await person.opens(diary)

  // Without the permission to read the device's location, a new entry gets no place, and the app doesn't ask for one.
  await person.taps('Add diary')
  await person.types('On a bench.')
  await expect(person.page.getByText('Munich').count()).resolves.toBe(0)
  await person.goesBack()
  await context.grantPermissions(['geolocation'])
  await person.taps('Add diary')
  await person.types('On another bench.')
  await person.sees('Munich')

  const photo = await sharp({ create: { width: 60, height: 40, channels: 3, background: '#7a5' } })
    .withExif({ IFD3: paris })
    .jpeg()
    .toBuffer()
  await person.addsPhotos('Album', { name: 'bench.jpg', mimeType: 'image/jpeg', buffer: photo })
  await person.taps('Choose image extra info')
  await person.taps('Image location')
  await person.goesBack()

  const map = context.waitForEvent('page')
  await person.page.getByRole('button', { name: /^Paris/ }).click()
  expect(new URL((await map).url()).searchParams.get('query')).toBe('48.858333,2.347222')
})
