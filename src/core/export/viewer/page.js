import { element, icon, logo } from './elements.js'
import { createEntryElement } from './entry_element.js'
import { monthAndYear, monthName, uiTexts, yearName } from './localized_texts.js'

/**
 * @typedef {{ day: number, entries: Entry[], section: HTMLElement }} Month
 */

const { DIARY_DATA: entries, CONFIG_DATA: config } = window

/** Estimated height of an entry in px, before it is rendered. */
const estimatedHeight = 220

const main = element('main')
const list = element('ol')
const monthSelect = /** @type {HTMLSelectElement} */ (element('select', { 'aria-label': config.appName }))
const tagList = element('div', { class: 'tags' })
const printText = element('span', {}, uiTexts.print)

/** @type {Month[]} */
let months = []
let chosenTag = ''

/**
 * Number of entries that are rendered at once. A whole month could block the page for too long, because old notes without a
 * date may all be in one month.
 */
const batchSize = 40

/**
 * Entries that aren't rendered yet, by their placeholder elements.
 * @type {Map<Element, Entry[]>}
 */
const placeholders = new Map()

/** Renders entries when the user scrolls near them. Rendering ten thousand at once would block a phone for long. */
const observer = new IntersectionObserver(
  (changes) => {
    for (const { isIntersecting, target } of changes) if (isIntersecting) renderEntries(target)
  },
  { rootMargin: '1500px' },
)

/** @param {Entry} entry */
const monthOf = ({ date }) => {
  const day = new Date(date)
  return Date.UTC(day.getUTCFullYear(), day.getUTCMonth())
}

function draw() {
  observer.disconnect()
  placeholders.clear()
  const shown = chosenTag === '' ? entries : entries.filter(({ tags }) => tags.includes(chosenTag))
  /** @type {Map<number, Entry[]>} */
  const byMonth = new Map()
  for (const entry of shown) {
    const day = monthOf(entry)
    const own = byMonth.get(day)
    if (own) own.push(entry)
    else byMonth.set(day, [entry])
  }
  months = [...byMonth].map(([day, own]) => {
    const title = element('h2', {}, monthAndYear(day))
    return {
      day,
      entries: own,
      section: element('section', { id: idOf(day) }, title, ...createPlaceholders(own)),
    }
  })
  main.replaceChildren(...months.map(({ section }) => section))
  for (const placeholder of placeholders.keys()) observer.observe(placeholder)
  drawList()
  drawTags()
}

/** @param {number} day */
const idOf = (day) => new Date(day).toISOString().slice(0, 7)

/** @param {Entry[]} all */
function createPlaceholders(all) {
  const created = []
  for (let start = 0; start < all.length; start += batchSize) {
    const own = all.slice(start, start + batchSize)
    const placeholder = element('div', { style: `height:${own.length * estimatedHeight}px` })
    placeholders.set(placeholder, own)
    created.push(placeholder)
  }
  return created
}

/** @param {Element} placeholder */
function renderEntries(placeholder) {
  const own = placeholders.get(placeholder)
  if (!own) return
  placeholders.delete(placeholder)
  observer.unobserve(placeholder)
  placeholder.replaceWith(...own.map(createEntryElement))
}

const renderAll = () => [...placeholders.keys()].forEach(renderEntries)

function drawList() {
  /** @type {Map<string, Month[]>} */
  const years = new Map()
  for (const month of months)
    years.set(yearName(month.day), [...(years.get(yearName(month.day)) ?? []), month])
  const row = (/** @type {Month[]} */ all, /** @type {string} */ name, /** @type {string} */ className) => {
    const count = all.reduce((sum, month) => sum + month.entries.length, 0)
    const target = idOf(all[0]?.day ?? 0)
    const go = (/** @type {Event} */ event) => {
      event.preventDefault()
      void goTo(target)
    }
    return element(
      'li',
      { class: className, 'data-month': className === 'year' ? undefined : target },
      element('a', { href: `#${target}`, click: go }, name, element('span', {}, String(count))),
    )
  }
  list.replaceChildren(
    ...[...years].map(([year, own]) =>
      element(
        'div',
        {},
        row(own, year, 'year'),
        element('div', { class: 'months' }, ...own.map((month) => row([month], monthName(month.day), ''))),
      ),
    ),
  )
  monthSelect.replaceChildren(
    ...months.map(({ day }) => element('option', { value: idOf(day) }, monthAndYear(day))),
  )
  highlightCurrentMonth()
}

function drawTags() {
  const used = new Set(entries.flatMap(({ tags }) => tags))
  const names = window.TAGS_DATA.map(({ fullTag }) => fullTag).filter((tag) => used.has(tag))
  const tagLink = (/** @type {string} */ tag) => {
    const choose = (/** @type {Event} */ event) => {
      event.preventDefault()
      chosenTag = chosenTag === tag ? '' : tag
      draw()
      scrollTo(0, 0)
    }
    return element('a', { href: '#', class: tag === chosenTag ? 'chosen' : '', click: choose }, `#${tag}`)
  }
  tagList.replaceChildren(...names.flatMap((tag) => [tagLink(tag), ' ']))
}

/** Time in ms after which the months above the chosen one usually have their final heights. */
const correctionTime = 1500

/**
 * Scrolls to a month. The months above it are rendered meanwhile and change their heights, so the scroll position is corrected
 * for a while.
 * @param {string} id
 */
async function goTo(id) {
  const section = document.getElementById(id)
  if (!section) return
  // The first child of a month's section is its title. The second one is the placeholder of its first entries, unless they are
  // already rendered.
  if (section.children[1]) renderEntries(section.children[1])
  // The scroll position is no longer corrected when the user scrolls, taps or presses a key.
  const interrupted = new AbortController()
  for (const event of ['wheel', 'pointerdown', 'keydown']) {
    addEventListener(event, () => interrupted.abort(), { passive: true, signal: interrupted.signal })
  }
  for (
    const end = performance.now() + correctionTime;
    performance.now() < end && !interrupted.signal.aborted;
  ) {
    section.scrollIntoView({ behavior: 'instant' })
    await new Promise(requestAnimationFrame)
  }
  interrupted.abort()
}

function highlightCurrentMonth() {
  const here =
    months.findLast(({ section }) => section.getBoundingClientRect().top < innerHeight / 3) ?? months[0]
  if (!here) return
  const id = here.section.id
  monthSelect.value = id
  for (const item of list.querySelectorAll('li[data-month]')) {
    item.classList.toggle('here', item.getAttribute('data-month') === id)
  }
  for (const year of list.children) year.classList.toggle('open', year.querySelector('.here') !== null)
  const listBox = list.getBoundingClientRect()
  const { top = 0, bottom = 0 } = list.querySelector('.here')?.getBoundingClientRect() ?? {}
  if (top < listBox.top || bottom > listBox.bottom) list.scrollTop += top - listBox.top - listBox.height / 2
}

/** Renders all entries, waits until their pictures are loaded, and prints the page. */
async function print() {
  printText.textContent = uiTexts.gathering
  for (const placeholder of placeholders.keys()) {
    renderEntries(placeholder)
    await new Promise(requestAnimationFrame)
  }
  const pictures = [...main.querySelectorAll('img')]
  for (const picture of pictures) picture.loading = 'eager'
  await Promise.all(pictures.map((picture) => picture.decode().catch(() => {})))
  // Browsers print a video that was never played as a black area, so each video is first moved to another playback position. A
  // damaged video never fires `seeked`, hence the timeout.
  const videos = [...main.querySelectorAll('video')].map((video) => {
    video.currentTime += 0.01
    return new Promise((done) => video.addEventListener('seeked', done, { once: true }))
  })
  await Promise.race([Promise.all(videos), new Promise((done) => setTimeout(done, 3000))])
  printText.textContent = uiTexts.print
  window.print()
}

document.title = config.appName
document.body.replaceChildren(
  element(
    'nav',
    {},
    element('h1', {}, logo(), config.appName),
    element('label', { class: 'jump' }, monthSelect, icon('down', 14)),
    list,
    tagList,
    element(
      'footer',
      {},
      element('button', { type: 'button', click: print }, icon('print', 18), printText),
      config.exportTimeFormatted,
    ),
  ),
  main,
)
draw()

monthSelect.addEventListener('change', () => goTo(monthSelect.value))
addEventListener('scroll', () => requestAnimationFrame(highlightCurrentMonth), { passive: true })
addEventListener('beforeprint', renderAll)
addEventListener('keydown', (event) => {
  if (!(event.ctrlKey || event.metaKey)) return
  // Ctrl+F searches the page, but the browser only finds text that has been rendered.
  if (event.key === 'f') renderAll()
  if (event.key !== 'p') return
  event.preventDefault()
  void print()
})
