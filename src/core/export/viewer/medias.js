import { element, icon } from './elements.js'

/** Pictures and films together, sounds and files below one another. @param {Media[]} medias @returns {Node[]} */
export function gallery(medias) {
  const isSeen = (/** @type {Media} */ { type }) => ['image', 'livePhoto', 'video'].includes(type)
  const seen = medias.filter(isSeen)
  const shape = ['', '', 'two', 'three', 'two'][seen.length] ?? 'three'
  return [
    ...(seen.length > 0 ? [element('figure', { class: shape }, ...seen.map(picture))] : []),
    ...medias
      .filter((media) => !isSeen(media))
      .map((media) => (media.type === 'audio' ? sound(media) : file(media))),
  ]
}

/** @param {string} path */
const addressOf = (path) =>
  /^https?:/i.test(path) ? path : path.split('/').map(encodeURIComponent).join('/')

/** @param {Media} media */
function picture({ path, type, width, height, film, name }) {
  const src = addressOf(path)
  if (type === 'video') return element('video', { src, controls: '', preload: 'metadata', playsinline: '' })
  // Known beforehand, so that nothing moves when it comes.
  const size = width && height ? { width, height } : {}
  const image = element('img', { src, alt: '', loading: 'lazy', decoding: 'async', ...size })
  const photo = element('a', { href: src, target: '_blank' }, image)
  return film ? living(photo, film, name) : photo
}

/** A photo over which its short film plays once. @param {Node} photo @param {string} film @param {string} name */
function living(photo, film, name) {
  const video = /** @type {HTMLVideoElement} */ (
    element('video', { src: addressOf(film), preload: 'none', playsinline: '' })
  )
  const stop = () => video.remove()
  for (const event of ['ended', 'error', 'click']) video.addEventListener(event, stop)
  const play = () => {
    frame.append(video)
    video.play().catch(stop)
  }
  const button = element('button', { type: 'button', 'aria-label': name, click: play }, icon('play', 14))
  const frame = element('div', { class: 'living' }, photo, button)
  return frame
}

/** @param {Media} media */
function file({ path, name }) {
  return element('a', { class: 'file', href: addressOf(path), target: '_blank' }, icon('file', 20), name)
}

/** @param {number} seconds */
const clock = (seconds) =>
  [Math.floor(seconds / 60), Math.floor(seconds % 60)].map((part) => String(part).padStart(2, '0')).join(':')

/** @param {Media} media */
function sound({ path, name, duration }) {
  const audio = /** @type {HTMLAudioElement} */ (element('audio', { src: addressOf(path), preload: 'none' }))
  const time = element('time', {}, duration ? clock(duration) : '')
  const line = /** @type {HTMLInputElement} */ (
    element('input', { type: 'range', min: 0, max: duration || 1, value: 0, step: 'any', 'aria-label': name })
  )
  const button = element('button', { type: 'button', 'aria-label': name }, icon('play', 18))
  const draw = () => button.replaceChildren(icon(audio.paused ? 'play' : 'pause', 18))
  button.addEventListener('click', () => (audio.paused ? audio.play().catch(draw) : audio.pause()))
  for (const event of ['play', 'pause', 'ended']) audio.addEventListener(event, draw)
  audio.addEventListener('timeupdate', () => {
    if (Number.isFinite(audio.duration)) line.max = String(audio.duration)
    line.value = String(audio.currentTime)
    time.textContent = clock(audio.currentTime)
  })
  line.addEventListener('input', () => {
    audio.currentTime = Number(line.value)
  })
  return element('div', { class: 'sound' }, button, element('b', {}, name), line, time, audio)
}
