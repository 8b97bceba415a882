import Break from 'quill/blots/break'
import Container from 'quill/blots/container'
import Inline from 'quill/blots/inline'
import Text from 'quill/blots/text'
import { Parchment } from 'quill/core'
import Bold from 'quill/formats/bold'
import Italic from 'quill/formats/italic'
import Strike from 'quill/formats/strike'
import Underline from 'quill/formats/underline'
import { numberOf } from '#common/body/exact_json.ts'
import { TextColour } from '#common/body/text_colour.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { Card } from './card.ts'
import { ChosenLook } from './chosen_look.ts'
import { IndentFormat, KeptFormat } from './kept_format.ts'
import { Line } from './line.ts'
import { Page } from './page.ts'
import { Stretch } from './stretch.ts'

const { INLINE, BLOCK } = Parchment.Scope

function css(colour: unknown): string {
  const argb = TextColour.read(colour)
  return argb === undefined ? '' : ColorExt.toCss(argb)
}

/**
 * All that a document may hold. Every line is a paragraph that bears its formats: stored lines combine what the editor
 * would keep apart, as a heading in a list.
 */
export function diaryFormats(): Parchment.Registry {
  const registry = new Parchment.Registry()
  registry.register(
    Page,
    Line,
    Break,
    Container,
    ChosenLook,
    Inline,
    Text,
    Card,
    Bold,
    Italic,
    Strike,
    Underline,
    Stretch,
    new KeptFormat('color', INLINE, {
      draw: (style, colour) => style.setProperty('--letters', css(colour)),
    }),
    new KeptFormat('background', INLINE, {
      draw: (style, colour) => style.setProperty('--ground', css(colour)),
    }),
    new KeptFormat('size', INLINE, {
      read: (text) => (Number.isNaN(Number(text)) ? text : Number(text)),
      draw: (style, size) => {
        style.fontSize = size === undefined ? '' : `calc(${numberOf(size)} * var(--px))`
      },
    }),
    new KeptFormat('link', INLINE),
    new KeptFormat('keep', INLINE),
    new KeptFormat('keepLine', BLOCK),
    new KeptFormat('header', BLOCK, { read: Number }),
    new KeptFormat('list', BLOCK),
    new KeptFormat('align', BLOCK),
    new KeptFormat('blockquote', BLOCK, { read: () => true }),
    new IndentFormat('indent', BLOCK, { read: Number }),
  )
  return registry
}
