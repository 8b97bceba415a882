import { setTimeout as sleep } from 'node:timers/promises'
import {
  type Browser,
  type BrowserContextOptions,
  type CDPSession,
  chromium,
  type Page,
} from 'playwright-core'
import { reactionTimes } from '#app/layers/double_taps.ts'
import { findChromium } from '../tools/chromium.mjs'
import type { RunningDiary } from './running_diary.ts'
import { testTimeout } from './test_timeout.ts'

/** Screen and time zone of an ordinary phone. */
export const phoneOptions: BrowserContextOptions = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  timezoneId: 'Asia/Shanghai',
}

/** Time in ms between two movements of a finger. */
const moveInterval = 10

/** Time in ms after which the test searches anew for a button that it hasn't found, because the page may have changed. */
const retryAfter = 5000

type PickedFiles = Parameters<Page['setInputFiles']>[1]

/** A user of the diary in a browser. Its methods are the steps of the end-to-end tests. */
export class Person {
  readonly page: Page
  #inputSession: CDPSession | undefined

  constructor(page: Page) {
    this.page = page
    page.setDefaultTimeout(testTimeout)
  }

  async opens(diary: RunningDiary): Promise<void> {
    await this.visits(diary.address)
    await this.page.locator('#diary > *').first().waitFor()
  }

  /** Loads a URL, as if the user had entered it in the browser. */
  async visits(url: string): Promise<void> {
    // On a busy machine, an earlier step through the browser's history may arrive late and interrupt the loading. So try again.
    await this.page.goto(url).catch(() => this.page.goto(url))
  }

  /** Taps the topmost button, row or text with this name. */
  async taps(name: string): Promise<void> {
    for (let tries = testTimeout / retryAfter; ; tries--) {
      try {
        await this.#control(name).click({ trial: true, timeout: retryAfter })
        break
      } catch (error) {
        // The button may have belonged to a page that has closed since. Search again, because the page that replaced it may
        // have one with the same name.
        if (tries === 1) throw error
      }
    }
    await this.#control(name).click()
  }

  /** Opens the settings from the home page, in either language, and then taps rows with these texts. */
  async opensSettings(...rows: readonly string[]): Promise<void> {
    await this.page.getByRole('button', { name: /^(Sidebar|侧边栏)$/ }).click()
    await this.page.getByRole('button', { name: /^(Settings|设置)$/ }).click()
    for (const row of rows) await this.taps(row)
  }

  /**
   * Opens the gallery of all shared controls above the settings. Its rows show names from the code, so they are the same in
   * both languages.
   */
  async opensGallery(): Promise<void> {
    await this.opensSettings()
    await this.page.evaluate(() => window.dispatchEvent(new Event('GalleryPage')))
  }

  async types(text: string, field?: string): Promise<void> {
    const target = field ? this.page.getByRole('textbox', { name: field }) : this.page.locator(':focus')
    await target.fill(text)
  }

  /** Types text that the phone's keyboard is still composing. `page.keyboard.insertText` ends the composition. */
  async composes(text: string): Promise<void> {
    this.#inputSession ??= await this.page.context().newCDPSession(this.page)
    const cursor = { selectionStart: text.length, selectionEnd: text.length }
    await this.#inputSession.send('Input.imeSetComposition', { text, ...cursor })
  }

  /** Taps the button that opens the file picker, and picks files. `meanwhile` runs while the picker is open. */
  async picksFiles(name: string, files: PickedFiles, meanwhile?: () => Promise<unknown>): Promise<void> {
    const [open] = await Promise.all([this.page.waitForEvent('filechooser'), this.taps(name)])
    await meanwhile?.()
    await open.setFiles(files)
  }

  /** Adds photos to the open entry. The first argument is the row of the album menu that opens the file picker. */
  async addsPhotos(...picked: Parameters<Person['picksFiles']>): Promise<void> {
    await this.taps('Album')
    await this.picksFiles(...picked)
  }

  /** Pastes text as if it came from another program. `texts` contains it by MIME type. */
  async pastes(texts: Readonly<Record<string, string>>): Promise<void> {
    await this.page.evaluate((texts) => {
      const clipboardData = new DataTransfer()
      for (const [type, text] of Object.entries(texts)) clipboardData.setData(type, text)
      const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
      document.activeElement?.dispatchEvent(paste)
    }, texts)
  }

  async presses(key: string): Promise<void> {
    await this.page.keyboard.press(key)
  }

  async sees(text: string): Promise<void> {
    await this.page.getByText(text).locator('visible=true').first().waitFor()
  }

  /** Waits for a dialog that opens by itself, until it accepts taps. */
  async readsDialog(text: string): Promise<void> {
    await this.sees(text)
    await this.waits(reactionTimes.hold)
  }

  async seesNoMore(text: string): Promise<void> {
    await this.page.getByText(text).locator('visible=true').first().waitFor({ state: 'hidden' })
  }

  async goesBack(): Promise<void> {
    await this.#waitsForHistory()
    await this.page.goBack({ waitUntil: 'commit' }).catch(() => null)
  }

  /** Closes all pages, dialogs and sheets above the home page. */
  async goesHome(): Promise<void> {
    // A dialog that is still closing doesn't count: it needs no Back, and one too many would leave the list on the home page.
    const layers = 'main, [role="dialog"]:not([data-catches-taps])'
    for (let open = await this.page.locator(layers).count(); open > 1; open--) {
      await this.goesBack()
      const isClosed = ([layers, open]: [string, number]) => document.querySelectorAll(layers).length < open
      await this.page.waitForFunction(isClosed, [layers, open] as [string, number])
    }
  }

  async reloads(): Promise<void> {
    await this.#waitsForHistory()
    await this.page.reload().catch(() => this.page.reload())
  }

  /** Hides the page, as switching to another app does, or shows it again. */
  async setsPageVisible(isVisible: boolean): Promise<void> {
    await this.page.evaluate((isHidden) => {
      Object.defineProperty(document, 'hidden', { value: isHidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, !isVisible)
  }

  /** Types a passcode on the keypad of the lock. */
  async entersCode(code: string): Promise<void> {
    for (const digit of code) await this.taps(digit)
  }

  /** Taps a slider at a position from 0 (start) to 1 (end). */
  async tapsSlider(name: string, fraction: number): Promise<void> {
    await this.waitsForRest()
    const slider = await this.page.getByRole('slider', { name }).boundingBox()
    if (slider)
      await this.page.touchscreen.tap(slider.x + slider.width * fraction, slider.y + slider.height / 2)
  }

  /**
   * Drags a finger from one position to another in small movements. Their timestamps are regular, however slow the computer is.
   */
  async drags(from: readonly [number, number], to: readonly [number, number], moves = 12): Promise<void> {
    const touch = await this.page.context().newCDPSession(this.page)
    const begin = Date.now()
    const send = async (type: 'touchStart' | 'touchMove' | 'touchEnd', move: number) => {
      const fraction = move / moves
      const point = { x: from[0] + (to[0] - from[0]) * fraction, y: from[1] + (to[1] - from[1]) * fraction }
      const touchPoints = type === 'touchEnd' ? [] : [point]
      const time = begin + move * moveInterval
      await sleep(Math.max(0, time - Date.now()))
      await touch.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time / 1000 })
    }
    await send('touchStart', 0)
    for (let move = 1; move <= moves; move++) await send('touchMove', move)
    await send('touchEnd', moves)
    await touch.detach()
  }

  /** Waits until nothing on the page slides, scrolls or grows any more. */
  async waitsForRest(): Promise<void> {
    await this.page.evaluate(async () => {
      const places = () =>
        Array.from(document.querySelectorAll('article, img, p, button, [role]'), (element) => {
          const { x, y, width, height } = element.getBoundingClientRect()
          return [x, y, width, height].join()
        }).join(' ')
      for (let before = '', still = 0; still < 8; ) {
        await new Promise(requestAnimationFrame)
        const now = places()
        still = now === before ? still + 1 : 0
        before = now
      }
    })
  }

  /** Waits for this many ms by the timers of the page, so that all shorter timers of the page have run before. */
  async waits(time: number): Promise<void> {
    await this.page.evaluate((time) => new Promise((resolve) => setTimeout(resolve, time)), time)
  }

  /**
   * Waits until the browser's history has followed a tap, which happens with a delay. No user is fast enough to notice it, but
   * a test is.
   */
  async #waitsForHistory(): Promise<void> {
    await this.waits(100)
    await this.page.evaluate(async () => {
      for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame)
    })
  }

  #control(name: string) {
    const controls = (['button', 'link', 'switch', 'tab', 'radio', 'option'] as const).map((role) =>
      this.page.getByRole(role, { name, exact: true }),
    )
    const [first = this.page.getByText(name, { exact: true }), ...others] = controls
    const control = others.reduce((found, next) => found.or(next), first)
    return control
      .or(this.page.getByText(name, { exact: true }).and(this.page.locator(':not([aria-hidden])')))
      .locator('visible=true')
      .last()
  }
}

let browser: Promise<Browser> | undefined

/** Returns the browser that all tests share. After it was closed, this starts a new one. */
export async function openBrowser(): Promise<Browser> {
  const executablePath = findChromium()
  if (!executablePath) throw new Error('No Chromium: run the tests by `npm test`, or set CHROMIUM_PATH')
  browser ??= chromium.launch({
    executablePath,
    args: [
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--disable-quic',
      // React creates errors while it loads. A browser that is controlled by a program records their stack traces, and without
      // this option would parse the whole script a second time for that.
      '--js-flags=--no-enable-lazy-source-positions',
      '--host-resolver-rules=MAP *.test 127.0.0.1',
      // Simulates a microphone that beeps and a camera that shows a clock.
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
    ],
  })
  const opened = await browser
  opened.once('disconnected', () => {
    browser = undefined
  })
  return opened
}
