import type { CSSProperties, ReactNode } from 'react'
import { addMissingProtocol } from '#app/device/external_link.ts'
import entry from '#app/editor/entry_text.module.css'
import { fontKerningForLongWords } from '#app/editor/performance/font_kerning_for_long_words.ts'
import { splitLongText } from '#app/editor/performance/split_long_text.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { parseBodyColour } from '#common/body/body_colour.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import styles from './text_run.module.css'

type Formats = Readonly<Record<string, unknown>>

interface Props {
  readonly text: string
  readonly formats?: Formats | undefined
  readonly isFound?: boolean | undefined
}

/** Renders a part of a line that has the same formats everywhere. */
export function TextRun({ text, formats, isFound }: Props) {
  const fontKerning = fontKerningForLongWords(text)
  const attributes = (formats || fontKerning) && {
    'data-color': formats?.color,
    'data-background': formats?.background,
    style: { ...styleOf(formats ?? {}), fontKerning },
  }
  const content = isFound ? <mark className={styles.found}>{text}</mark> : splitIntoChunks(text)
  const address = typeof formats?.link === 'string' ? addMissingProtocol(formats.link) : undefined
  if (address)
    return (
      <a
        data-link
        href={address}
        target="_blank"
        rel="noopener noreferrer"
        {...attributes}
        onClick={(event) => {
          // If Ctrl, Cmd or Shift is pressed, the browser handles the click on a link itself, for example by opening a new tab.
          if (event.ctrlKey || event.metaKey || event.shiftKey) return
          event.preventDefault()
          void NavigationHelper.showLinkOptions(address)
        }}
      >
        {content}
      </a>
    )
  return attributes ? <span {...attributes}>{content}</span> : content
}

function splitIntoChunks(text: string): ReactNode {
  const chunks = splitLongText(text)
  if (chunks.length < 2) return text
  return chunks.map((content, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text never change their order
    <span key={at} className={entry.chunk}>
      {content}
    </span>
  ))
}

function styleOf({ bold, italic, underline, strike, color, background, size, code }: Formats): CSSProperties {
  const lines = [underline && 'underline', strike && 'line-through'].filter(Boolean)
  return {
    fontWeight: bold ? 'var(--w-strong)' : undefined,
    fontStyle: italic ? 'italic' : undefined,
    textDecorationLine: lines.join(' ') || undefined,
    '--text-color': colorOf(color),
    '--text-background': colorOf(background),
    fontSize: Number(size) > 0 ? `calc(${Number(size)} * var(--px))` : undefined,
    fontFamily: code ? 'ui-monospace, monospace' : undefined,
  }
}

function colorOf(value: unknown): string | undefined {
  const argb = parseBodyColour(value)
  return argb === undefined ? undefined : ColorExt.toCss(argb)
}
