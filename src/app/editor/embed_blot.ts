import Embed from 'quill/blots/embed'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import type { RootBlot } from './root_blot.ts'

let made = 0

/**
 * The Quill blot of every embed: pictures, dividers, link cards and unknown ones of later app versions. Its value is the stored
 * operation as JSON. React draws into its `contentNode`, which lies between two text nodes ("guards") of one U+FEFF each.
 */
export class EmbedBlot extends Embed {
  static override blotName = 'card'
  static override tagName = 'SPAN'
  static override className = 'diary-embed'

  readonly id = String(made++)
  declare domNode: HTMLElement

  static override create(operation?: unknown): HTMLElement {
    // biome-ignore lint/complexity/noThisInStatic: Quill creates the element that this class names
    const node = super.create() as HTMLElement
    node.dataset.operation = String(operation)
    return node
  }

  static override value(node: HTMLElement): string | undefined {
    return node.dataset.operation
  }

  get operation(): BodyInsert {
    return JSON.parse(this.domNode.dataset.operation ?? '')
  }

  override attach(): void {
    super.attach()
    ;(this.scroll as unknown as RootBlot).addEmbed(this)
  }

  override detach(): void {
    ;(this.scroll as unknown as RootBlot).removeEmbed(this)
    super.detach()
  }

  /** Formats such as bold don't apply to an embed, even if it lies in the selection. */
  override format(): void {}
  override formatAt(): void {}

  override update(_: MutationRecord[], context: Record<string, unknown>): void {
    for (const guard of [this.leftGuard, this.rightGuard]) {
      const isThere = guard.parentNode === this.domNode
      if (isThere && guard.data === '\uFEFF') continue
      if (isThere && guard.data) {
        // Text was typed into a guard, the invisible text node beside the embed. The text is moved out once per update: doing
        // it for each mutation record would put Chinese words in the wrong order.
        context.range = this.restore(guard)
        continue
      }
      // Backspace on a soft keyboard has deleted a guard, the invisible text node beside the embed. This means that the user
      // deletes the embed.
      const [line, at] = [this.parent, this.offset(this.parent)]
      this.remove()
      context.range = { startNode: line.domNode, startOffset: at }
      return
    }
  }
}
