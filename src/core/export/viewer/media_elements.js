import { element, icon } from './elements.js'

/**
 * Returns the HTML elements for media: pictures and videos in one grid, audio and other files below it.
 * @param {Media[]} medias
 * @returns {Node[]}
 */
export function createMediaElements(medias) {
  const isVisual = (/** @type {Media} */ { type }) => ['image', 'livePhoto', 'video'].includes(type)
  const visuals = medias.filter(isVisual)
  const shape = ['', '', 'two', 'three', 'two'][visuals.length] ?? 'three'
  return [
    ...(visuals.length > 0 ? [element('figure', { class: shape }, ...visuals.map(picture))] : []),
    ...medias
      .filter((media) => !isVisual(media))
      .map((media) => (media.type === 'audio' ? audioPlayer(media) : file(media))),
  ]
}

/** @param {string} path */
const toUrl = (path) => (/^https?:/i.test(path) ? path : path.split('/').map(encodeURIComponent).join('/'))

/** @param {Media} media */
function picture({ path, type, width, height, video, name }) {
  const src = toUrl(path)
  if (type === 'video') return element('video', { src, controls: '', preload: 'metadata', playsinline: '' })
  // If the width and height are known, the page doesn't shift when the picture loads.
  const size = width && height ? { width, height } : {}
  const image = element('img', { src, alt: '', loading: 'lazy', decoding: 'async', ...size })
  const photo = element('a', { href: src, target: '_blank' }, image)
  return video ? livePhoto(photo, video, name) : photo
}

/**
 * Returns a photo with a button that plays its video once.
 * @param {Node} photo
 * @param {string} path
 * @param {string} name
 */
function livePhoto(photo, path, name) {
  const video = /** @type {HTMLVideoElement} */ (
    element('video', { src: toUrl(path), preload: 'none', playsinline: '' })
  )
  const stop = () => video.remove()
  for (const event of ['ended', 'error', 'click']) video.addEventListener(event, stop)
  const play = () => {
    frame.append(video)
    video.play().catch(stop)
  }
  const button = element('button', { type: 'button', 'aria-label': name, click: play }, icon('play', 14))
  const frame = element('div', { class: 'live-photo' }, photo, button)
  return frame
}

/** @param {Media} media */
function file({ path, name }) {
  return element('a', { class: 'file', href: toUrl(path), target: '_blank' }, icon('file', 20), name)
}

/** @param {number} seconds */
const formatDuration = (seconds) =>
  [Math.floor(seconds / 60), Math.floor(seconds % 60)].map((part) => String(part).padStart(2, '0')).join(':')

/** @param {Media} media */
function audioPlayer({ path, name, duration }) {
  const audio = /** @type {HTMLAudioElement} */ (element('audio', { src: toUrl(path), preload: 'none' }))
  const time = element('time', {}, duration ? formatDuration(duration) : '')
  const line = /** @type {HTMLInputElement} */ (
    element('input', { type: 'range', min: 0, max: duration || 1, value: 0, step: 'any', 'aria-label': name })
  )
  const button = element('button', { type: 'button', 'aria-label': name }, icon('play', 18))
  const updateIcon = () => button.replaceChildren(icon(audio.paused ? 'play' : 'pause', 18))
  button.addEventListener('click', () => (audio.paused ? audio.play().catch(updateIcon) : audio.pause()))
  for (const event of ['play', 'pause', 'ended']) audio.addEventListener(event, updateIcon)
  audio.addEventListener('timeupdate', () => {
    if (Number.isFinite(audio.duration)) line.max = String(audio.duration)
    line.value = String(audio.currentTime)
    time.textContent = formatDuration(audio.currentTime)
  })
  line.addEventListener('input', () => {
    audio.currentTime = Number(line.value)
  })
  return element('div', { class: 'audio' }, button, element('b', {}, name), line, time, audio)
}
