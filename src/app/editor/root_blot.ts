import { signal } from '@preact/signals-core'
import Scroll from 'quill/blots/scroll'
import type { EmbedBlot } from './embed_blot.ts'
import { makeIsChildCheckFast } from './performance/make_is_child_check_fast.ts'

/**
 * The root blot of a document. It knows all embeds in the document, and hides from Quill the DOM changes that React makes
 * inside them.
 */
export class RootBlot extends Scroll {
  readonly embeds = signal<readonly EmbedBlot[]>([])

  constructor(...args: ConstructorParameters<typeof Scroll>) {
    super(...args)
    const takeRecords = this.observer.takeRecords.bind(this.observer)
    this.observer.takeRecords = () => takeRecords().filter(isOutsideEmbeds)
    makeIsChildCheckFast(this)
  }

  addEmbed(card: EmbedBlot): void {
    if (!this.embeds.value.includes(card)) this.embeds.value = [...this.embeds.value, card]
  }

  removeEmbed(card: EmbedBlot): void {
    this.embeds.value = this.embeds.value.filter((shown) => shown !== card)
  }

  // biome-ignore lint/suspicious/noExplicitAny: Quill calls it with records or with the source of a change
  override update(records?: any): void {
    super.update(Array.isArray(records) ? records.filter(isOutsideEmbeds) : records)
  }
}

function isOutsideEmbeds({ target }: MutationRecord): boolean {
  const element = target instanceof Element ? target : target.parentElement
  return !element?.closest('.diary-embed > [contenteditable=false]')
}
