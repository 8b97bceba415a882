import { fetchAsDataUrl } from './collect_styles.ts'

/** Gives the copy of an element the state that `cloneNode` doesn't copy, and replaces private content. */
export async function copyStateToClone(part: HTMLElement, copy: HTMLElement, scale: number): Promise<void> {
  const { backdropFilter, borderRadius, position } = getComputedStyle(part)
  const hidden = part.closest<HTMLElement>('[data-private]')
  // In a picture, the blurred background of a glass panel ignores rounded corners, so they are clipped.
  if (backdropFilter && backdropFilter !== 'none') copy.style.clipPath = `inset(0 round ${borderRadius})`
  if (part.scrollLeft || part.scrollTop) {
    // The copy can't be scrolled by a script, because it is drawn as a picture. But it scrolls to its only snap point by
    // itself. This also keeps sticky elements in place.
    const snapPoint = copy.appendChild(document.createElement('i'))
    snapPoint.style.cssText = `position: absolute; left: ${part.scrollLeft}px; top: ${part.scrollTop}px`
    snapPoint.style.cssText += 'width: 1px; height: 1px; scroll-snap-align: start !important'
    copy.style.scrollSnapType = 'both mandatory'
    if (position === 'static') copy.style.position = 'relative'
  }
  if (part instanceof HTMLImageElement) {
    for (const name of ['srcset', 'sizes', 'loading', 'alt']) copy.removeAttribute(name)
    copy.setAttribute('decoding', 'sync') // otherwise WebKit draws the first strips without the image
    copy.setAttribute('src', await toDataUrl(part, hidden ? 0.02 : scale))
  } else if (part instanceof HTMLVideoElement) {
    copy.replaceWith(createImage(part, await scaleDown(part, hidden ? 0.02 : scale)))
  } else if (hidden) {
    scrambleText(copy)
    // The random letters that replace private text may need more lines. The fixed height keeps the rest of the page in place.
    const hasFixedHeight = hidden.offsetHeight > 0 ? part === hidden : part.parentElement === hidden
    if (hasFixedHeight) copy.style.cssText += `; height: ${part.offsetHeight}px; overflow: clip`
  } else if (part instanceof HTMLInputElement) {
    copy.setAttribute('value', part.value)
    copy.toggleAttribute('checked', part.checked)
  } else if (part instanceof HTMLTextAreaElement) {
    copy.textContent = part.value
  } else if (part instanceof HTMLCanvasElement) {
    copy.replaceWith(createImage(part, canvasToDataUrl(part)))
  }
}

/**
 * Returns the content of a canvas as a data URL. If a worker thread draws on the canvas, WebKit only gives its content to
 * another canvas.
 */
function canvasToDataUrl(canvas: HTMLCanvasElement): string {
  const copy = document.createElement('canvas')
  copy.width = canvas.width
  copy.height = canvas.height
  copy.getContext('2d')?.drawImage(canvas, 0, 0)
  return copy.toDataURL()
}

/** Replaces letters below a blur by random ones, because a blur can be undone by trying out letters. */
function scrambleText(copy: HTMLElement): void {
  copy.removeAttribute('value')
  const randomLetter = (letters: string) => letters[Math.floor(Math.random() * letters.length)] as string
  for (const text of copy.childNodes) {
    if (!(text instanceof Text)) continue
    text.data = text.data.replace(/[\p{L}\p{N}]/gu, (letter) =>
      randomLetter(letter > '\u2e80' ? '的一是在不了有和人这中大为上个' : 'aceonrsu'),
    )
  }
}

/** Returns an image that replaces an element whose content `cloneNode` can't copy. */
function createImage(part: HTMLElement, source: string): HTMLImageElement {
  const image = new Image(part.clientWidth, part.clientHeight)
  image.className = part.className
  image.style.cssText = part.style.cssText
  image.src = source
  return image
}

/** Returns an image as a data URL. It is empty if the image can't be loaded on the page either. */
async function toDataUrl(image: HTMLImageElement, scale: number): Promise<string> {
  image.loading = 'eager' // lazy images that weren't scrolled to aren't loaded yet
  const isLoaded = await image.decode().then(
    () => true,
    () => false,
  )
  return isLoaded ? scaleDown(image, scale) : 'data:,'
}

/** Returns a picture that isn't larger than it is shown. Twenty photos of 12 megapixels would fill the memory. */
async function scaleDown(picture: HTMLImageElement | HTMLVideoElement, scale: number): Promise<string> {
  const { clientWidth, clientHeight } = picture
  const isVideo = picture instanceof HTMLVideoElement
  const width = isVideo ? picture.videoWidth : picture.naturalWidth
  const height = isVideo ? picture.videoHeight : picture.naturalHeight
  const share = Math.min(1, scale * Math.max(clientWidth / width, clientHeight / height))
  if (share > 0.7 && !isVideo) return fetchAsDataUrl(picture.currentSrc)
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width * share)
  canvas.height = Math.ceil(height * share)
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/webp', 0.95)
}
