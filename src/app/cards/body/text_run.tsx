import type { CSSProperties, ReactNode } from 'react'
import { completeLink } from '#app/device/external_link.ts'
import entry from '#app/editor/entry_text.module.css'
import { kerningFor } from '#app/editor/kerning_for.ts'
import { splitForLayout } from '#app/editor/split_for_layout.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { TextColour } from '#common/body/text_colour.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import styles from './text_run.module.css'

type Look = Readonly<Record<string, unknown>>

interface Props {
  readonly text: string
  readonly look?: Look | undefined
  readonly isFound?: boolean | undefined
}

/** Words of a line that look the same. */
export function TextRun({ text, look, isFound }: Props) {
  const fontKerning = kerningFor(text)
  const marks = (look || fontKerning) && {
    'data-color': look?.color,
    'data-background': look?.background,
    style: { ...styleOf(look ?? {}), fontKerning },
  }
  const words = isFound ? <mark className={styles.found}>{text}</mark> : stretched(text)
  const address = typeof look?.link === 'string' ? completeLink(look.link) : undefined
  if (address)
    return (
      <a
        data-link
        href={address}
        target="_blank"
        rel="noopener noreferrer"
        {...marks}
        onClick={(event) => {
          // A key held down on a desk means the browser's own ways.
          if (event.ctrlKey || event.metaKey || event.shiftKey) return
          event.preventDefault()
          void NavigationHelper.showLinkOptions(address)
        }}
      >
        {words}
      </a>
    )
  return marks ? <span {...marks}>{words}</span> : words
}

function stretched(text: string): ReactNode {
  const stretches = splitForLayout(text)
  if (stretches.length < 2) return text
  return stretches.map((words, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text never change their places
    <span key={at} className={entry.chunk}>
      {words}
    </span>
  ))
}

function styleOf({ bold, italic, underline, strike, color, background, size, code }: Look): CSSProperties {
  const lines = [underline && 'underline', strike && 'line-through'].filter(Boolean)
  return {
    fontWeight: bold ? 'var(--w-strong)' : undefined,
    fontStyle: italic ? 'italic' : undefined,
    textDecorationLine: lines.join(' ') || undefined,
    '--letters': colorOf(color),
    '--ground': colorOf(background),
    fontSize: Number(size) > 0 ? `calc(${Number(size)} * var(--px))` : undefined,
    fontFamily: code ? 'ui-monospace, monospace' : undefined,
  }
}

function colorOf(value: unknown): string | undefined {
  const argb = TextColour.read(value)
  return argb === undefined ? undefined : ColorExt.toCss(argb)
}
