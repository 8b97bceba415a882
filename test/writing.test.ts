import { mkdtemp, readFile, rm, truncate, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect } from 'vitest'
import { test } from './journey.ts'
import { Person } from './person.ts'
import { photo } from './photo.ts'
import type { RunningDiary } from './running_diary.ts'

const heicPhoto = join(import.meta.dirname, '../src/core/pictures/test_photo.heic')
const livingPhoto = join(import.meta.dirname, 'living.jpg')

const entriesOf = (diary: RunningDiary) =>
  diary.rows(
    `SELECT event, word_count AS words FROM vomo_diary_piece
     WHERE id NOT LIKE 'calvorin%' ORDER BY create_time`,
  )

const photosOf = (diary: RunningDiary) =>
  diary.rows<{ path: string }>('SELECT path FROM diary_media ORDER BY position').map(({ path }) => path)

const filesOf = (diary: RunningDiary, names: readonly string[]) =>
  Promise.all(names.map((name) => readFile(join(diary.home, 'documents/image', name))))

const text = (words: string) => ({ event: JSON.stringify([{ insert: `${words}\n` }]), words: words.length })

async function crash(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const gone = page.waitForEvent('crash')
  void session.send('Page.crash').catch(() => {})
  await gone
}

/** Begins an entry, and goes on when the diary has these words. */
async function begins(person: Person, diary: RunningDiary, words: string): Promise<void> {
  await person.taps('Add diary')
  await person.page.keyboard.type(words)
  await expect.poll(() => entriesOf(diary)).toEqual([text(words)])
}

/** Another window of the same browser, with the cursor in that entry. */
async function opensElsewhere(browser: BrowserContext, diary: RunningDiary, entry: string): Promise<Person> {
  const other = new Person(await browser.newPage())
  await other.opens(diary)
  await other.taps(entry)
  await other.page.getByRole('textbox').focus()
  return other
}

test('what is written is kept when the hand rests, when the page is left, and when the diary is closed', async ({
  person,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Rain')
  await page.keyboard.type(' again')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  expect(entriesOf(diary)).toEqual([text('Rain again')])

  await person.taps('Add diary')
  await page.keyboard.type('Sun')
  await page.goto('about:blank')
  await expect.poll(() => entriesOf(diary)).toEqual([text('Rain again'), text('Sun')])
})

test('an entry without a word is none', async ({ person, diary }) => {
  await person.taps('Add diary')
  await person.taps('Save')
  await person.sees('Pls input content or add image')
  await person.taps('Back')
  await person.seesNoMore('Record your now event or mood...')
  expect(entriesOf(diary)).toEqual([])
})

test('an entry that begins and ends without a word leaves no empty card', async ({ person, diary }) => {
  await begins(person, diary, 'oops')
  await person.presses('Control+a')
  await person.presses('Backspace')
  await person.taps('Back')
  await person.page.getByRole('textbox').waitFor({ state: 'hidden' })
  const left =
    "SELECT id FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%' AND deleted_time = 0 AND deleted = 0"
  expect(diary.rows(left)).toEqual([])
  await expect.poll(() => person.page.locator('article').count()).toBe(3)
})

test('who writes on while the core is gone finds every word, and the page waits for it', async ({
  person,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Before')
  await page.keyboard.type(', during')
  await diary.stop('SIGKILL')
  await page.keyboard.type(' and after')
  await person.sees('The diary has stopped.')
  const question = page.waitForEvent('dialog')
  const closing = page.close({ runBeforeUnload: true })
  await (await question).dismiss()
  await closing
  await person.taps('Save')
  await person.pauses(1000)
  expect(await page.getByRole('textbox').count()).toBe(1)
  await diary.start()
  await expect.poll(() => entriesOf(diary)).toEqual([text('Before, during and after')])
})

test('whoever begins something else while an entry is slow to open writes in that alone', async ({
  person,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Rain')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  diary.hang()
  await person.taps('Rain')
  await person.pauses(500)
  await person.taps('Add diary')
  await page.keyboard.type('Sun')
  diary.wakeUp()
  await person.pauses(500)
  await page.keyboard.type(' at last')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'detached' })
  expect(entriesOf(diary)).toEqual([text('Rain'), text('Sun at last')])
})

test('a letter that is typed while the entry is being closed is in it', async ({ person, diary }) => {
  const { page } = person
  await begins(person, diary, 'Rain')
  await page.keyboard.type(' again')
  diary.hang()
  await person.taps('Save')
  await page.keyboard.type('!')
  diary.wakeUp()
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  expect(entriesOf(diary)).toEqual([text('Rain again!')])
})

test('whoever closes the page while a chosen photo is on its way is asked, and told that it was lost', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  const isOnItsWay = new Promise((begun) => page.route(/upload/, begun))
  await person.adds('Album', await photo())
  await isOnItsWay
  const question = page.waitForEvent('dialog')
  const closing = page.close({ runBeforeUnload: true })
  await (await question).accept()
  await closing
  const next = new Person(await browser.newPage())
  await next.opens(diary)
  await next.sees('The diary was closed before all that you had chosen was in it.')
  // A tap so soon would be meant for the page below.
  await next.pauses(300)
  await next.taps('GotIt')
  await next.seesNoMore('The diary was closed before')
  await next.reloads()
  await next.taps('Add diary')
})

const lastWords: readonly {
  readonly how: string
  readonly end: (person: Person, diary: RunningDiary) => Promise<unknown>
}[] = [
  {
    how: 'is closed in the second in which the core ends',
    async end({ page }, diary) {
      await diary.stop('SIGKILL')
      const closed = page.waitForEvent('close')
      await page.close({ runBeforeUnload: true })
      await closed
    },
  },
  {
    how: 'is loaded anew while the core answers nothing',
    async end({ page }, diary) {
      diary.hang()
      await page.reload({ timeout: 1000 }).catch(() => {})
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'breaks down while the core answers nothing',
    async end(person, diary) {
      diary.hang()
      await person.pauses(1500)
      await crash(person.page)
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'breaks down before the hand has rested',
    async end(person) {
      await person.pauses(300)
      await crash(person.page)
    },
  },
]

test.for(lastWords)(
  'all words are there, once, after a page that $how',
  async ({ end }, { person, browser, diary }) => {
    const { page } = person
    page.on('dialog', (question) => void question.accept())
    await begins(person, diary, 'Before')
    await person.adds('Album', await photo('#57a'))
    await page.getByRole('button', { name: 'Delete' }).waitFor()
    await page.getByRole('textbox').focus()
    await page.keyboard.type(' and after')
    await end(person, diary)
    await diary.stop('SIGKILL')
    await diary.start()
    const next = new Person(await browser.newPage())
    await next.opens(diary)
    await next.sees('Before and after')
    await expect.poll(() => photosOf(diary)).toHaveLength(1)
    expect(entriesOf(diary)).toEqual([text('Before and after')])
  },
)

test('photos are in the entry from the moment in which they were chosen, whatever is still to be made of them', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Lake')
  const folder = await mkdtemp(join(tmpdir(), 'photo-'))
  const plain = join(folder, 'plain.jpg')
  await writeFile(plain, (await photo()).buffer)
  await person.adds('Album', [heicPhoto, livingPhoto, plain])
  await person.sees('Live Photos detected')
  await crash(page)
  const next = new Person(await browser.newPage())
  await next.opens(diary)
  await next.taps('Lake')
  await expect.poll(() => next.page.getByRole('button', { name: 'Delete' }).count()).toBe(3)
  const isThere = () =>
    diary
      .rows('SELECT name FROM diary_media WHERE deleted = 0 ORDER BY position')
      .map((row) => Object(row).name)
  await expect.poll(isThere).toEqual(['test_photo.jpg', 'living.jpg', 'plain.jpg'])
  await rm(folder, { recursive: true })
})

test('words that a window could not save before another one took the diary are there when it is closed', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Before')
  const other = new Person(await browser.newPage())
  // The diary is taken over in the second in which these are written.
  await page.routeWebSocket(/./, () => {})
  diary.hang()
  await page.keyboard.type(' and after')
  await person.pauses(300)
  await diary.stop('SIGKILL')
  await diary.start()
  await other.opens(diary)
  await other.sees('Before')
  await page.close()
  await other.sees('Before and after')
  expect(entriesOf(diary)).toEqual([text('Before and after')])
})

test('words of a page that sleeps while another one writes on stand in the entry once', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Lake')
  // From now on it hears of no new core until it wakes up.
  await page.evaluate(() => {
    const { WebSocket } = window
    const ends: ((event: CloseEvent) => void)[] = []
    class AsleepSocket {
      addEventListener(type: string, end: (event: CloseEvent) => void) {
        if (type === 'close') ends.push(end)
      }
    }
    const wakeUp = () => {
      Object.assign(window, { WebSocket })
      for (const end of ends) end(new CloseEvent('close'))
    }
    Object.assign(window, { wakeUp, WebSocket: AsleepSocket })
  })
  await diary.stop('SIGKILL')
  await page.keyboard.type(' at night')
  await person.pauses(1500)
  await diary.start()
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.presses('Home')
  await other.page.keyboard.type('The ')
  await other.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('The Lake')])
  await page.evaluate(() => (window as unknown as { wakeUp(): void }).wakeUp())
  await expect.poll(() => entriesOf(diary)).toEqual([text('The Lake at night')])
})

test('photos that were only just chosen are in the entry, also when the core ends under them', async ({
  person,
  diary,
}) => {
  const { page } = person
  const noise = { type: 'gaussian', mean: 128, sigma: 9 } as const
  const large = sharp({ create: { width: 3000, height: 2000, channels: 3, background: '#57a', noise } })
  const buffer = await large.jpeg().toBuffer()
  const photos = Array.from({ length: 6 }, () => ({ name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer }))
  await person.taps('Add diary')
  await page.keyboard.type('Lake')
  await person.adds('Album (mixed text and image)', photos, async () => {
    await diary.stop('SIGKILL')
    // The longer it is away, the later the page finds the new one.
    await person.pauses(2000)
    await diary.start()
  })
  // What shows how far long uploads are may lie over the page until then.
  const isBack = diary.stop('SIGKILL').then(() => diary.start())
  await person.taps('Save')
  await isBack
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  const [entry] = diary.rows(
    "SELECT event, image_count AS photos FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'",
  )
  expect(entry).toMatchObject({ event: expect.stringContaining('media-group'), photos: 6 })
  const files = await filesOf(diary, photosOf(diary))
  expect(files.map((file) => file.equals(buffer))).toEqual(photos.map(() => true))
})

test('half a photo is never taken for the whole one', async ({ person, diary }) => {
  const file = join(diary.home, 'IMG_0001.jpg')
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const
  const large = sharp({ create: { width: 2000, height: 2000, channels: 3, background: '#57a', noise } })
  await large.jpeg().toFile(file)
  await person.taps('Add diary')
  await person.page.route(/upload/, async (route) => {
    await truncate(file, 300_000)
    await route.continue()
  })
  await person.adds('Album (mixed text and image)', file)
  await person.sees('the file is no longer there')
  expect(photosOf(diary)).toEqual([])
})

test('photos that come in while one writes on a long page are seen, above the keyboard', async ({
  person,
}) => {
  const { page } = person
  const wide = await photo('#57a', { width: 900, height: 600 })
  await page.setViewportSize({ width: 390, height: 440 })
  await person.taps('Add diary')
  await page.keyboard.type('Rain\n'.repeat(20))
  const isSeen = async (photos: string) => {
    const box = await page.locator(photos).boundingBox()
    return box !== null && box.y + box.height <= 440
  }
  await person.adds('Album (mixed text and image)', wide)
  await expect.poll(() => isSeen('[contenteditable] img')).toBe(true)
  await person.adds('Album', wide)
  await expect.poll(() => isSeen('img[alt]:not([contenteditable] *, article *)')).toBe(true)
})

test('who goes on in an entry that was written on in another window loses no word of either', async ({
  person,
  browser,
  diary,
}) => {
  await begins(person, diary, 'Lake')
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.page.keyboard.type(' in the rain')
  await other.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('Lake in the rain')])

  await person.page.bringToFront()
  await person.taps('Use it here')
  const shown = person.page.getByRole('textbox')
  await shown.focus()
  await person.presses('Home')
  await person.page.keyboard.type('The ')
  await expect.poll(() => shown.innerText()).toBe('The Lake in the rain')
  await person.page.keyboard.type('old ')
  await person.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('The old Lake in the rain')])
})

test('a whole entry is found again in the diary, and on its page', async ({ person, diary }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Heading 1')
  await page.keyboard.type('Last night at the hut\n')
  await person.taps('TODO')
  await page.keyboard.type('lamp\nkey')
  const photos = await Promise.all(['#123', '#f70', '#7bd', '#a52'].map((colour) => photo(colour)))
  await person.adds('Album (mixed text and image)', photos.slice(0, 3))
  await page.locator('[contenteditable] img').nth(2).waitFor()
  await page.keyboard.type('Home tomorrow.')
  await person.adds('Album', photos.slice(3))

  await person.taps('Mood')
  await person.taps('Maple')
  await person.taps('happy')
  await person.taps('Weather')
  await person.taps('Snow')
  await person.taps('Rating')
  await person.touches('Rating', 0.99)
  await person.taps('Done')
  await person.taps('Tag')
  await page.keyboard.type('hut')
  await person.taps('Create')
  await page.keyboard.type('lake')
  await person.taps('Create')
  await person.taps('Done')
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })

  const [entry] = diary.rows<{ event: string }>(
    "SELECT * FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'",
  )
  expect(entry).toMatchObject({ mood: 'assets/images/o_happy.png', weather: 'snow', star: 5, image_count: 4 })
  const names = photosOf(diary)
  expect(await filesOf(diary, names)).toEqual(photos.map(({ buffer }) => buffer))
  const keys = names.slice(0, 3)
  expect(JSON.parse(entry?.event ?? '')).toEqual([
    { insert: 'Last night at the hut' },
    { insert: '\n', attributes: { header: 1 } },
    { insert: 'lamp' },
    { insert: '\n', attributes: { list: 'unchecked' } },
    { insert: 'key' },
    { insert: '\n', attributes: { list: 'unchecked' } },
    { insert: { 'media-group': expect.stringContaining(JSON.stringify(keys)) } },
    { insert: '\nHome tomorrow.\n' },
  ])

  await diary.stop()
  await diary.start()
  await person.reloads()
  await person.taps('Last night at the hut')
  const shown = page.getByRole('textbox')
  await shown.waitFor()
  expect(await shown.innerText()).toMatch(/Last night at the hut\s+lamp\s+key\s+Home tomorrow\./)
  const areDrawn = (images: Element[]) =>
    images.map((image) => (image as HTMLImageElement).naturalWidth > 0).join(' ')
  await expect.poll(() => shown.locator('img').evaluateAll(areDrawn)).toBe('true true true')
  await expect.poll(() => page.locator('img:visible').evaluateAll(areDrawn)).not.toContain('false')
  for (const words of ['#hut', '#lake']) await person.sees(words)
  expect(await page.getByRole('button', { name: 'Rating' }).getAttribute('aria-pressed')).toBe('true')
})
