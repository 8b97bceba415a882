import Block from 'quill/blots/block'
import { knowChildrenAtOnce } from './know_children_at_once.ts'

/** A line begins on the side where its language does. */
export class Line extends Block {
  constructor(...parts: ConstructorParameters<typeof Block>) {
    super(...parts)
    knowChildrenAtOnce(this)
  }

  static override create(value?: unknown): HTMLElement {
    // biome-ignore lint/complexity/noThisInStatic: the editor makes the element that this class names
    const node = super.create(value) as HTMLElement
    node.dir = 'auto'
    return node
  }
}
