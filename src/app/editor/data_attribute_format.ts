import { Parchment } from 'quill/core'

const { Attributor } = Parchment

interface Options {
  /** Converts the text of the data attribute to the format's value in the document. */
  readonly read?: (text: string) => unknown
  readonly draw?: (style: CSSStyleDeclaration, value: unknown) => void
}

/**
 * A format that keeps its stored value in a data attribute, and optionally draws it with a style. Quill's own formats read the
 * value back from the style, which browsers may have rewritten.
 */
export class DataAttributeFormat extends Attributor {
  readonly #options: Options

  constructor(name: string, scope: Parchment.Scope, options: Options = {}) {
    super(name, `data-${name.toLowerCase()}`, { scope })
    this.#options = options
  }

  override add(node: HTMLElement, value: unknown): boolean {
    node.setAttribute(this.keyName, String(value))
    this.#options.draw?.(node.style, value)
    return true
  }

  override remove(node: HTMLElement): void {
    node.removeAttribute(this.keyName)
    this.#options.draw?.(node.style, undefined)
    if (!node.getAttribute('style')) node.removeAttribute('style')
  }

  override value(node: HTMLElement): unknown {
    const text = node.getAttribute(this.keyName)
    return text === null ? undefined : (this.#options.read?.(text) ?? text)
  }
}

/** Indentation of a line. Accepts a level, or "+1" and "-1" from the toolbar and the Tab key. */
export class IndentFormat extends DataAttributeFormat {
  override add(node: HTMLElement, value: unknown): boolean {
    const isStep = value === '+1' || value === '-1'
    const level = Number(value) + (isStep ? Number(this.value(node) ?? 0) : 0)
    if (level > 0) return super.add(node, level)
    this.remove(node)
    return true
  }
}
