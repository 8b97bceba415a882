import { media } from '#app/bridge/media.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { fetchAsDataUrl } from './collect_styles.ts'

/** Gives the copy of an element what a copy does not take along, and takes away what nobody may read. */
export async function inlineState(part: HTMLElement, copy: HTMLElement, scale: number): Promise<void> {
  const { backdropFilter, borderRadius, position } = getComputedStyle(part)
  const hidden = part.closest<HTMLElement>('[data-private]')
  // The blur behind glass knows no round corners in a picture.
  if (backdropFilter && backdropFilter !== 'none') copy.style.clipPath = `inset(0 round ${borderRadius})`
  if (part.scrollLeft || part.scrollTop) {
    // A picture runs no script, but it snaps, and to this place alone. So what sticks goes on sticking.
    const place = copy.appendChild(document.createElement('i'))
    place.style.cssText = `position: absolute; left: ${part.scrollLeft}px; top: ${part.scrollTop}px`
    place.style.cssText += 'width: 1px; height: 1px; scroll-snap-align: start !important'
    copy.style.scrollSnapType = 'both mandatory'
    if (position === 'static') copy.style.position = 'relative'
  }
  if (part instanceof HTMLImageElement) {
    for (const name of ['srcset', 'sizes', 'loading', 'alt']) copy.removeAttribute(name)
    copy.setAttribute('decoding', 'sync') // else WebKit draws the first strips without it
    copy.setAttribute('src', await photograph(part, hidden ? 0.02 : scale))
  } else if (part instanceof HTMLVideoElement) {
    copy.replaceWith(imageOf(part, await smaller(part, part, hidden ? 0.02 : scale)))
  } else if (hidden) {
    hide(copy)
    // Other letters may need more lines, and the rest of the page shall not move.
    const isWhole = hidden.offsetHeight > 0 ? part === hidden : part.parentElement === hidden
    if (isWhole) copy.style.cssText += `; height: ${part.offsetHeight}px; overflow: clip`
  } else if (part instanceof HTMLInputElement) {
    copy.setAttribute('value', part.value)
    copy.toggleAttribute('checked', part.checked)
  } else if (part instanceof HTMLTextAreaElement) {
    copy.textContent = part.value
  } else if (part instanceof HTMLCanvasElement) {
    copy.replaceWith(imageOf(part, drawingOf(part)))
  }
}

/** What a canvas shows. When a thread draws on it, WebKit tells that to another canvas only. */
function drawingOf(canvas: HTMLCanvasElement): string {
  const copy = document.createElement('canvas')
  copy.width = canvas.width
  copy.height = canvas.height
  copy.getContext('2d')?.drawImage(canvas, 0, 0)
  return copy.toDataURL()
}

/** A blur can be undone by trying letters, so what lies below it is other ones. */
function hide(copy: HTMLElement): void {
  copy.removeAttribute('value')
  const any = (letters: string) => letters[Math.floor(Math.random() * letters.length)] as string
  for (const text of copy.childNodes) {
    if (!(text instanceof Text)) continue
    text.data = text.data.replace(/[\p{L}\p{N}]/gu, (letter) =>
      any(letter > '\u2e80' ? '的一是在不了有和人这中大为上个' : 'aceonrsu'),
    )
  }
}

/** Stands in the copy for what can't be copied. */
function imageOf(part: HTMLElement, source: string): HTMLImageElement {
  const image = new Image(part.clientWidth, part.clientHeight)
  image.className = part.className
  image.style.cssText = part.style.cssText
  image.src = source
  return image
}

/** Empty for one that isn't seen on the page either. */
async function photograph(image: HTMLImageElement, scale: number): Promise<string> {
  image.loading = 'eager' // one that waits to be scrolled to is not there yet
  const isSeen = await image.decode().then(
    () => true,
    () => false,
  )
  if (!isSeen) return 'data:,'
  const { currentSrc: address } = image
  if (!isWebLink(address) || new URL(address).origin === location.origin) return smaller(image, image, scale)
  // A page may show a picture of the web, and not read it.
  const own = new Image()
  own.src = media.keptUrl(address, image.clientWidth * scale, image.clientHeight * scale)
  await own.decode()
  return smaller(own, image, scale)
}

/** No larger than it is shown: twenty photographs of twelve megapixels would fill the memory. */
async function smaller(
  picture: HTMLImageElement | HTMLVideoElement,
  { clientWidth, clientHeight }: HTMLElement,
  scale: number,
): Promise<string> {
  const isFilm = picture instanceof HTMLVideoElement
  const width = isFilm ? picture.videoWidth : picture.naturalWidth
  const height = isFilm ? picture.videoHeight : picture.naturalHeight
  const share = Math.min(1, scale * Math.max(clientWidth / width, clientHeight / height))
  if (share > 0.7 && !isFilm) return fetchAsDataUrl(picture.currentSrc)
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width * share)
  canvas.height = Math.ceil(height * share)
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/webp', 0.95)
}
