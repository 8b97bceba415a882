import Inline from 'quill/blots/inline'
import { Parchment } from 'quill/core'
import text from '../entry_text.module.css'

/** A part of a long text, made by `splitLongText`. It isn't a format: it is neither stored nor visible to the user. */
export class LongLineChunkBlot extends Inline {
  static override blotName = 'chunk'
  static override tagName = 'SPAN'
  static override className = text.chunk ?? ''

  /** Quill's own `optimize` would remove an element without formats and join neighbours that look alike. */
  override optimize(context: object): void {
    Parchment.ParentBlot.prototype.optimize.call(this, context)
  }
}
