import { readdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

const filesOf = async ({ home }: RunningDiary) => {
  const names = await readdir(join(home, 'documents/image'))
  return names.filter((name) => /\.\w+$/.test(name)).sort()
}

async function writesWithPhoto(person: Person, picked: Awaited<ReturnType<typeof createSolidColourPhoto>>) {
  await person.taps('Add diary')
  await person.page.keyboard.type('The lake')
  await person.addsPhotos('Album', picked)
  await person.taps('Save')
  await isPhotoSeen(person)
}

const isPhotoSeen = (person: Person) =>
  expect
    .poll(() =>
      person.page
        .locator('article img')
        .first()
        .evaluate((picture: HTMLImageElement) => picture.naturalWidth),
    )
    .toBeGreaterThan(10)

test('a PNG file with the extension of a JPEG is renamed, and its entry still shows it', async ({
  person,
  diary,
}) => {
  const png = await sharp({ create: { width: 300, height: 200, channels: 3, background: '#57a' } })
    .png()
    .toBuffer()
  await writesWithPhoto(person, { ...(await createSolidColourPhoto()), buffer: png })
  expect(await filesOf(diary)).toEqual([expect.stringMatching(/\.jpg$/)])
  await person.opensSettings('About', 'Version tools', 'Correct the endings of pictures', 'Confirm')
  await person.sees('Pictures checked: 1 corrected')
  expect(await filesOf(diary)).toEqual([expect.stringMatching(/\.png$/)])
  await person.reloads()
  await isPhotoSeen(person)
})

/**
 * A diary whose clock is almost six days ahead. Photos that are less than a day old never count as unused, because they may
 * still belong to an entry that is being written.
 */
const daysLater = test.extend({
  settings: {
    env: { NODE_OPTIONS: '--import=data:text/javascript,globalThis.today=Date.now;Date.now=()=>today()+5e8' },
  },
})

daysLater(
  'photos that belong to no entry can be listed and deleted, and others stay',
  async ({ person, diary }) => {
    await writesWithPhoto(person, await createSolidColourPhoto())
    const [kept] = await filesOf(diary)
    for (const name of ['left.jpg', 'left too.jpg']) {
      await writeFile(
        join(diary.home, 'documents/image', name),
        (await createSolidColourPhoto('#a75')).buffer,
      )
    }
    await person.opensSettings('About', 'Version tools', 'Cache Manage')
    await person.page.getByText('Image directory').click()
    await person.sees('2 file(s)')
    await person.taps('Multi-select')
    await person.page.getByRole('checkbox').first().click()
    await person.sees('1 selected')
    await person.taps('Delete')
    await person.taps('Delete')
    await person.sees('1 file(s)')
    await person.goesBack()
    await person.page.getByText('Export directory').click()
    await person.taps('Delete')
    await person.sees('Delete success')
    expect(await filesOf(diary)).toHaveLength(2)
    expect(await filesOf(diary)).toContain(kept)
  },
)

test('the chosen app icon is used, even after a reload', async ({ person, diary }) => {
  const { page } = person
  const icon = () => page.locator('link[rel="icon"]').getAttribute('href')
  await person.opensSettings('Appearance', 'App icon')
  await page.getByRole('radio').nth(5).click()
  await person.goesBack()
  await person.taps('App icon')
  expect(await icon()).toContain('MainActivity')
  await page.getByRole('radio').nth(5).click()
  await person.taps('Done')
  await expect.poll(icon).toContain('calvorin_green')
  const manifest = await (await fetch(new URL('/diary.webmanifest', diary.address))).json()
  expect((await fetch(new URL(manifest.icons[0].src, diary.address))).headers.get('content-type')).toBe(
    'image/png',
  )
  expect(manifest.icons[0].src).toContain('calvorin_green')
  await person.reloads()
  await expect.poll(icon).toContain('calvorin_green')
})
