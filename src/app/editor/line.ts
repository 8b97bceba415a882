import Block from 'quill/blots/block'

/** A line begins on the side where its language does. */
export class Line extends Block {
  static override create(value?: unknown): HTMLElement {
    // biome-ignore lint/complexity/noThisInStatic: the editor makes the element that this class names
    const node = super.create(value) as HTMLElement
    node.dir = 'auto'
    return node
  }
}
