import Inline from 'quill/blots/inline'
import { Parchment } from 'quill/core'
import text from './entry_text.module.css'

/** One of the `splitForLayout` a long text. It is no format: neither the document nor who writes in it knows of it. */
export class LayoutChunk extends Inline {
  static override blotName = 'stretch'
  static override tagName = 'SPAN'
  static override className = text.stretch ?? ''

  /** The editor would take away an element without a format, and join two that look alike. */
  override optimize(context: object): void {
    Parchment.ParentBlot.prototype.optimize.call(this, context)
  }
}
