import Block from 'quill/blots/block'
import type { Parchment } from 'quill/core'
import { makeIsChildCheckFast } from './performance/make_is_child_check_fast.ts'

/**
 * Longest deletion, in characters, that runs without `withoutAutoDirection`, because so little text is deleted fast anyway. A
 * keyboard deletes at most a word at once.
 */
const shortDeletion = 100

/** A line of text in the editor. Because of `dir="auto"` its text decides whether it begins on the left or on the right. */
export class TextLineBlot extends Block {
  declare domNode: HTMLElement

  constructor(...args: ConstructorParameters<typeof Block>) {
    super(...args)
    makeIsChildCheckFast(this)
  }

  static override create(value?: unknown): HTMLElement {
    // biome-ignore lint/complexity/noThisInStatic: Quill creates the element that this class names
    const node = super.create(value) as HTMLElement
    node.dir = 'auto'
    return node
  }

  /**
   * Runs a change of many parts without `dir="auto"`. The browser would otherwise determine the text direction again after each
   * part.
   */
  withoutAutoDirection(task: () => void): void {
    this.domNode.dir = ''
    task()
    this.domNode.dir = 'auto'
  }

  override deleteAt(index: number, length: number): void {
    const remove = () => super.deleteAt(index, length)
    if (length > shortDeletion) this.withoutAutoDirection(remove)
    else remove()
  }

  override moveChildren(target: Parchment.Parent, next?: Parchment.Blot | null): void {
    const move = () => super.moveChildren(target, next)
    this.withoutAutoDirection(() =>
      target instanceof TextLineBlot ? target.withoutAutoDirection(move) : move(),
    )
  }
}
