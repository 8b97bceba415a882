import { articleOf } from './article.js'
import { element, icon, mark } from './elements.js'
import { monthAndYear, monthName, words, yearName } from './words.js'

/**
 * @typedef {{ day: number, entries: Entry[], section: HTMLElement }} Month
 */

const { DIARY_DATA: entries, CONFIG_DATA: config } = window

/** How high an entry is before anybody has measured it. */
const usualHeight = 220

const main = element('main')
const list = element('ol')
const jump = /** @type {HTMLSelectElement} */ (element('select', { 'aria-label': config.appName }))
const tagList = element('div', { class: 'tags' })
const printText = element('span', {}, words.print)

/** @type {Month[]} */
let months = []
let chosenTag = ''

/** Few enough that nobody waits for them. Old notes without a date can all lie in one month. */
const atOnce = 40

/**
 * The entries of a month that aren't built yet, by the rooms that are kept for them.
 * @type {Map<Element, Entry[]>}
 */
const rooms = new Map()

/** Ten thousand entries at once would keep a phone busy for long: they are built when somebody comes near them. */
const nearby = new IntersectionObserver(
  (changes) => {
    for (const { isIntersecting, target } of changes) if (isIntersecting) build(target)
  },
  { rootMargin: '1500px' },
)

/** @param {Entry} entry */
const monthOf = ({ date }) => {
  const day = new Date(date)
  return Date.UTC(day.getUTCFullYear(), day.getUTCMonth())
}

function draw() {
  nearby.disconnect()
  rooms.clear()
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
    return { day, entries: own, section: element('section', { id: idOf(day) }, title, ...roomsFor(own)) }
  })
  main.replaceChildren(...months.map(({ section }) => section))
  for (const room of rooms.keys()) nearby.observe(room)
  drawList()
  drawTags()
}

/** @param {number} day */
const idOf = (day) => new Date(day).toISOString().slice(0, 7)

/** @param {Entry[]} all */
function roomsFor(all) {
  const made = []
  for (let start = 0; start < all.length; start += atOnce) {
    const own = all.slice(start, start + atOnce)
    const room = element('div', { style: `height:${own.length * usualHeight}px` })
    rooms.set(room, own)
    made.push(room)
  }
  return made
}

/** @param {Element} room */
function build(room) {
  const own = rooms.get(room)
  if (!own) return
  rooms.delete(room)
  nearby.unobserve(room)
  room.replaceWith(...own.map(articleOf))
}

const buildAll = () => [...rooms.keys()].forEach(build)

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
  jump.replaceChildren(...months.map(({ day }) => element('option', { value: idOf(day) }, monthAndYear(day))))
  markPlace()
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

/** How long months and pictures above may take to find their room. */
const settling = 1500

/** Months above are built on the way, and take more room or less than was thought. @param {string} id */
async function goTo(id) {
  const section = document.getElementById(id)
  if (!section) return
  // Behind its title.
  if (section.children[1]) build(section.children[1])
  // Whoever goes on from there is not held back.
  const moved = new AbortController()
  for (const touch of ['wheel', 'pointerdown', 'keydown']) {
    addEventListener(touch, () => moved.abort(), { passive: true, signal: moved.signal })
  }
  for (const end = performance.now() + settling; performance.now() < end && !moved.signal.aborted; ) {
    section.scrollIntoView({ behavior: 'instant' })
    await new Promise(requestAnimationFrame)
  }
  moved.abort()
}

function markPlace() {
  const here =
    months.findLast(({ section }) => section.getBoundingClientRect().top < innerHeight / 3) ?? months[0]
  if (!here) return
  const id = here.section.id
  jump.value = id
  for (const item of list.querySelectorAll('li[data-month]')) {
    item.classList.toggle('here', item.getAttribute('data-month') === id)
  }
  for (const year of list.children) year.classList.toggle('open', year.querySelector('.here') !== null)
  const room = list.getBoundingClientRect()
  const { top = 0, bottom = 0 } = list.querySelector('.here')?.getBoundingClientRect() ?? {}
  if (top < room.top || bottom > room.bottom) list.scrollTop += top - room.top - room.height / 2
}

/** Paper shows everything at once, and no picture that is still on its way. */
async function print() {
  printText.textContent = words.gathering
  for (const room of rooms.keys()) {
    build(room)
    await new Promise(requestAnimationFrame)
  }
  const pictures = [...main.querySelectorAll('img')]
  for (const picture of pictures) picture.loading = 'eager'
  await Promise.all(pictures.map((picture) => picture.decode().catch(() => {})))
  // A film that nobody has played is black on paper until it looks for a picture. A damaged film finds none.
  const films = [...main.querySelectorAll('video')].map((film) => {
    film.currentTime += 0.01
    return new Promise((done) => film.addEventListener('seeked', done, { once: true }))
  })
  await Promise.race([Promise.all(films), new Promise((done) => setTimeout(done, 3000))])
  printText.textContent = words.print
  window.print()
}

document.title = config.appName
document.body.replaceChildren(
  element(
    'nav',
    {},
    element('h1', {}, mark(), config.appName),
    element('label', { class: 'jump' }, jump, icon('down', 14)),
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

jump.addEventListener('change', () => goTo(jump.value))
addEventListener('scroll', () => requestAnimationFrame(markPlace), { passive: true })
addEventListener('beforeprint', buildAll)
addEventListener('keydown', (event) => {
  if (!(event.ctrlKey || event.metaKey)) return
  // The browser finds only words that are there.
  if (event.key === 'f') buildAll()
  if (event.key !== 'p') return
  event.preventDefault()
  void print()
})
