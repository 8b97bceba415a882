import { element, icon, logo } from './elements.js'
import { createEntryBody } from './entry_body.js'
import { dayName, uiTexts } from './localized_texts.js'
import { createMediaElements } from './media_elements.js'

/**
 * Returns the HTML element for an entry. If the entry was damaged by another program, only its text is shown.
 * @param {Entry} entry
 */
export function createEntryElement(entry) {
  try {
    return render(entry)
  } catch {
    const texts = entry.delta.map(({ insert }) => (typeof insert === 'string' ? insert : ''))
    return element('article', {}, element('div'), element('p', {}, texts.join('')))
  }
}

/** @param {Entry} entry */
function render(entry) {
  const { body, shown } = createEntryBody(entry)
  // If the mood picture is missing in the export, `mood` is the picture's path, which must not be shown as text.
  const isText = entry.mood !== '' && !entry.mood.startsWith('assets/')
  const mood = entry.moodIsAsset
    ? element('img', { class: 'mood', src: entry.mood, alt: '' })
    : isText && element('span', { class: 'mood' }, entry.mood)
  const when = element('time', {}, logo(), entry.clock)
  const { wordCount, medias, comments } = entry
  const isShort = wordCount < 800 && medias.length < 5 && comments.length < 4
  return element(
    'article',
    { class: isShort ? 'short' : undefined },
    element('div', { class: 'when' }, element('b', {}, dayName(entry.date)), when, mood || null),
    element(
      'div',
      {},
      ...body,
      ...createMediaElements(entry.medias.filter((media) => !shown.has(media))),
      facts(entry),
      ...entry.comments.map(comment),
    ),
  )
}

/** @param {Entry} entry */
function facts({ weather, location, tags, star }) {
  const name = uiTexts.weathers[/** @type {keyof typeof uiTexts.weathers} */ (weather)]
  const parts = [
    name && element('span', { title: name }, icon(/** @type {any} */ (weather)), element('em', {}, name)),
    weather && !name && element('span', {}, weather),
    location && element('span', {}, icon('place', 15), location),
    star > 0 && element('span', {}, icon('star', 15), element('em', {}, '★'), String(star)),
    ...tags.map((tag) => element('b', {}, `#${tag}`)),
  ].filter((part) => part instanceof Node)
  return parts.length > 0 ? element('div', { class: 'details' }, ...parts) : null
}

/** @param {Entry['comments'][number]} comment */
const comment = ({ text, when, medias }) =>
  element('aside', {}, element('small', {}, when), element('p', {}, text), ...createMediaElements(medias))
