import { icons, logoPath } from './icons.js'

/**
 * Creates an HTML element. Its children are elements and texts, so nothing that a user wrote is ever parsed as HTML.
 * @param {string} name
 * @param {Record<string, string | number | ((event: Event) => void) | undefined>} [attributes]
 * @param {...(Node | string | null | undefined)} children
 * @returns {HTMLElement}
 */
export function element(name, attributes = {}, ...children) {
  const created = document.createElement(name)
  for (const [key, value] of Object.entries(attributes)) {
    if (typeof value === 'function') created.addEventListener(key, value)
    else if (value !== undefined) created.setAttribute(key, String(value))
  }
  created.append(...children.filter((child) => child != null))
  return created
}

/** @param {string} path @param {number} box @param {number} size */
function createSvg(path, box, size) {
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
export const icon = (name, size = 16) => createSvg(icons[name], 256, size)

export function logo() {
  const svg = createSvg(logoPath, 24, 17)
  svg.setAttribute('class', 'logo')
  return svg
}

/**
 * Whether an address may become a link. Imported texts can contain any address, even scripts, so only web and e-mail addresses
 * are allowed.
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
