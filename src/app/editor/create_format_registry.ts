import Break from 'quill/blots/break'
import Container from 'quill/blots/container'
import Inline from 'quill/blots/inline'
import Text from 'quill/blots/text'
import { Parchment } from 'quill/core'
import Bold from 'quill/formats/bold'
import Italic from 'quill/formats/italic'
import Strike from 'quill/formats/strike'
import Underline from 'quill/formats/underline'
import { parseBodyColour } from '#common/body/body_colour.ts'
import { numberOf } from '#common/body/lossless_json.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { DataAttributeFormat, IndentFormat } from './data_attribute_format.ts'
import { EmbedBlot } from './embed_blot.ts'
import { PendingFormat } from './pending_format.ts'
import { LongLineChunkBlot } from './performance/long_line_chunk_blot.ts'
import { RootBlot } from './root_blot.ts'
import { TextLineBlot } from './text_line_blot.ts'

const { INLINE, BLOCK } = Parchment.Scope

function css(colour: unknown): string {
  const argb = parseBodyColour(colour)
  return argb === undefined ? '' : ColorExt.toCss(argb)
}

/**
 * Returns all blots and formats that a document may have. Every line is a paragraph with its formats as attributes, because
 * stored lines combine formats that Quill keeps apart, such as a heading in a list.
 */
export function createFormatRegistry(): Parchment.Registry {
  const registry = new Parchment.Registry()
  registry.register(
    RootBlot,
    TextLineBlot,
    Break,
    Container,
    PendingFormat,
    Inline,
    Text,
    EmbedBlot,
    Bold,
    Italic,
    Strike,
    Underline,
    LongLineChunkBlot,
    new DataAttributeFormat('color', INLINE, {
      draw: (style, colour) => style.setProperty('--text-color', css(colour)),
    }),
    new DataAttributeFormat('background', INLINE, {
      draw: (style, colour) => style.setProperty('--text-background', css(colour)),
    }),
    new DataAttributeFormat('size', INLINE, {
      read: (text) => (Number.isNaN(Number(text)) ? text : Number(text)),
      draw: (style, size) => {
        style.fontSize = size === undefined ? '' : `calc(${numberOf(size)} * var(--px))`
      },
    }),
    new DataAttributeFormat('link', INLINE),
    new DataAttributeFormat('keep', INLINE),
    new DataAttributeFormat('keepLine', BLOCK),
    new DataAttributeFormat('header', BLOCK, { read: Number }),
    new DataAttributeFormat('list', BLOCK),
    new DataAttributeFormat('align', BLOCK),
    new DataAttributeFormat('blockquote', BLOCK, { read: () => true }),
    new IndentFormat('indent', BLOCK, { read: Number }),
  )
  return registry
}
