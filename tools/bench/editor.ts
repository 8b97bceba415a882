import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { openBrowser, Person, phoneOptions } from '../../test/person.ts'
import { RunningDiary } from '../../test/running_diary.ts'
import { medianOf, printTime } from './measure.ts'

const paragraph =
  'Without it the lake came back, then the far shore, then more stars than there is any use for. '

/** Measures how long users wait while they write. Most of it runs with a processor that is slowed down to a quarter. */
export async function benchEditor(): Promise<void> {
  const diary = await RunningDiary.start()
  const browser = await openBrowser()
  const context = await browser.newContext({ ...phoneOptions, locale: 'en-GB' })
  try {
    const person = new Person(await context.newPage())
    const { page } = person
    await person.opens(diary)
    await person.taps('Add diary')
    await page.keyboard.type('The first words')
    const processor = await context.newCDPSession(page)
    const slow = (rate: number) => processor.send('Emulation.setCPUThrottlingRate', { rate })
    await slow(4)
    printTime('typing a letter in a new entry', await keyTime(page))
    const lines = Array.from({ length: 2000 }, (_, line) => `${line}. ${paragraph}`).join('\n')
    const before = performance.now()
    await person.pastes({ 'text/plain': lines })
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))))
    printTime('pasting 2,000 lines', performance.now() - before)
    await person.presses('Control+z')
    await slow(1)

    for (const [what, html] of Object.entries(heavyTexts)) await benchText(person, what, html)

    const photo = await largePhoto()
    const one = await addPhotos(person, [photo])
    printTime('adding a photo to the text', one)
    for (let group = 0; group < 6; group++) {
      for (let line = 0; line < 5; line++) await page.keyboard.insertText(`${paragraph.repeat(7)}\n`)
      const times = await addPhotos(person, Array(5).fill(photo))
      if (group === 5) printTime('adding five photos at once', times)
    }
    // Waits until the photos are copied and the entry is saved.
    await page.waitForTimeout(3000)
    await slow(4)
    printTime('typing a letter after 20,000 characters and 30 photos', await keyTime(page))
    await slow(1)
    const text = page.getByRole('textbox')
    const start = performance.now()
    await person.taps('Save')
    await text.waitFor({ state: 'hidden' })
    printTime('leaving this entry, with the animation', performance.now() - start)
  } finally {
    await context.close()
    await browser.close()
    await diary.remove()
  }
}

/**
 * Texts that were once too slow in the editor: browsers lay out a paragraph as a whole, and the editor stores a line as a
 * whole.
 */
const heavyTexts = {
  'a Chinese paragraph of 100,000 letters': `<p>${'今天下了一场大雨，我们在家里喝茶。'.repeat(6000)}</p>`,
  '10,000 words, every second one bold': `<p>${'rain <b>and </b>'.repeat(5000)}</p>`,
}

async function benchText(person: Person, what: string, html: string): Promise<void> {
  const before = performance.now()
  await person.pastes({ 'text/html': html })
  printTime(`pasting ${what}`, performance.now() - before)
  printTime(`typing a letter after ${what}`, await keyTime(person.page))
  await person.presses('Control+a')
  await person.presses('Backspace')
}

/** Returns the median time in ms from a key press until its character is painted. */
async function keyTime(page: Page): Promise<number> {
  const times = await page.evaluateHandle(() => {
    const times: number[] = []
    const onKey = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => setTimeout(() => times.push(performance.now() - timeStamp)))
    document.addEventListener('keydown', onKey, true)
    return times
  })
  await page.keyboard.type('Must remember: the key lives under the third stone. ', { delay: 60 })
  return medianOf(await times.jsonValue())
}

/** Returns a photo as large as those of a phone. The noise keeps JPEG from compressing it to almost nothing. */
function largePhoto(): Promise<Buffer> {
  const noise = { type: 'gaussian', mean: 128, sigma: 20 } as const
  return sharp({ create: { width: 4000, height: 3000, channels: 3, background: '#57a', noise } })
    .jpeg()
    .toBuffer()
}

/** Adds photos to the entry. Returns the time in ms from their selection until all of them are visible. */
async function addPhotos(person: Person, photos: readonly Buffer[]): Promise<number> {
  const { page } = person
  await person.taps('Album')
  const waiting = page.waitForEvent('filechooser')
  await person.taps('Album (mixed text and image)')
  const chooser = await waiting
  const time = chooser.element().evaluate(async (input, wanted) => {
    const shown = () =>
      [...document.querySelectorAll<HTMLImageElement>('[contenteditable=true] img')].filter(
        ({ naturalWidth }) => naturalWidth > 0,
      ).length
    const before = shown()
    await new Promise((chosen) => input.addEventListener('change', chosen))
    const start = performance.now()
    while (shown() < before + wanted) await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, photos.length)
  await chooser.setFiles(
    photos.map((buffer, index) => ({ name: `IMG_${index}.jpg`, mimeType: 'image/jpeg', buffer })),
  )
  return time
}
