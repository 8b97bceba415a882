import { comma, icons } from './icons.js'

/**
 * Makes an element. Its children are elements and texts: nothing that somebody wrote ever becomes markup.
 * @param {string} name
 * @param {Record<string, string | number | ((event: Event) => void) | undefined>} [attributes]
 * @param {...(Node | string | null | undefined)} children
 * @returns {HTMLElement}
 */
export function element(name, attributes = {}, ...children) {
  const made = document.createElement(name)
  for (const [key, value] of Object.entries(attributes)) {
    if (typeof value === 'function') made.addEventListener(key, value)
    else if (value !== undefined) made.setAttribute(key, String(value))
  }
  made.append(...children.filter((child) => child != null))
  return made
}

/** @param {string} path @param {number} box @param {number} size */
function drawing(path, box, size) {
  const svg = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  const line = document.createElementNS('http://www.w3.org/2000/svg', 'path')
  svg.setAttribute('viewBox', `0 0 ${box} ${box}`)
  svg.setAttribute('width', String(size))
  svg.setAttribute('height', String(size))
  svg.setAttribute('fill', 'currentColor')
  svg.setAttribute('aria-hidden', 'true')
  line.setAttribute('d', path)
  svg.append(line)
  return svg
}

/** @param {keyof typeof icons} name */
export const icon = (name, size = 16) => drawing(icons[name], 256, size)

export function mark() {
  const svg = drawing(comma, 24, 17)
  svg.setAttribute('class', 'comma')
  return svg
}

/**
 * Opens only what leads to a page or a letter. Whatever else an imported text may hold stays the text that it is.
 * @param {unknown} address
 */
export function isOpenable(address) {
  try {
    return ['http:', 'https:', 'mailto:'].includes(new URL(String(address)).protocol)
  } catch {
    return false
  }
}

/** @param {string} address @param {...(Node | string)} children */
export const link = (address, ...children) =>
  element('a', { href: address.trim(), target: '_blank', rel: 'noopener noreferrer' }, ...children)
