import { expect } from 'vitest'
import { test } from './journey.ts'
import { photo } from './photo.ts'

test('on a desk the diary keeps to its sheet, and a photograph takes the whole window', async ({
  person,
}) => {
  const { page } = person
  await page.setViewportSize({ width: 1240, height: 800 })
  const placeOf = async (selector: string) => {
    const { x, width } = (await page.locator(selector).last().boundingBox()) ?? {}
    return [x, width]
  }
  await person.taps('Add diary')
  await person.adds('Album', await photo())
  await page.getByRole('button', { name: 'IMG_0001.jpg' }).waitFor()
  await expect.poll(() => placeOf('main')).toEqual([300, 640])
  await person.goesBack()

  await person.taps('Sidebar')
  await expect.poll(async () => (await placeOf('[role="dialog"]'))[0]).toBe(300)
  await page.mouse.click(1100, 400)
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await page.getByRole('article').getByRole('button', { name: 'IMG_0001.jpg' }).click()
  await expect.poll(() => placeOf('main')).toEqual([0, 1240])
})
