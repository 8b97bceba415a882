import { type ChangeEvent, useState } from 'react'
import { ColorExt } from '#common/colour/color_ext.ts'
import { StringColorExtension } from '#common/colour/string_color_extension.ts'
import { S } from '#common/texts/s.ts'
import styles from './hex_field.module.css'

interface Props {
  readonly color: number
  readonly onChanged: (color: number) => void
}

interface FieldProps extends Props {
  readonly label: string
  readonly size: number
  readonly textOf: (color: number) => string
  /** Returns the colour for a text in hex digits, or undefined while the text is incomplete. */
  readonly parse: (text: string) => number | undefined
}

/**
 * A text field for a colour in hex digits. It keeps the text as the user has typed it, until another control changes the
 * colour.
 */
function HexField({ color, onChanged, label, size, textOf, parse }: FieldProps) {
  const [typed, setTyped] = useState({ text: textOf(color), color })
  const applyInput = (field: HTMLInputElement) => {
    const { selectionStart: caret } = field
    const [digits = ''] = /^#?[\dA-F]{0,8}/.exec(field.value.toUpperCase()) ?? []
    const text = digits.slice(0, size)
    field.value = text
    field.setSelectionRange(caret, caret)
    const parsed = parse(text)
    setTyped({ text, color: parsed ?? color })
    if (parsed !== undefined) onChanged(parsed)
  }
  const onChange = ({ currentTarget: field, nativeEvent }: ChangeEvent<HTMLInputElement>) => {
    // While an input method is still composing, the text in the colour field isn't final.
    if (nativeEvent instanceof InputEvent && nativeEvent.isComposing) setTyped({ text: field.value, color })
    else applyInput(field)
  }
  return (
    <label className={styles.field}>
      <span className={styles.label}>{label}</span>
      <input
        className={styles.input}
        size={size}
        value={typed.color === color ? typed.text : textOf(color)}
        autoCapitalize="characters"
        autoComplete="off"
        spellCheck={false}
        onChange={onChange}
        onCompositionEnd={({ currentTarget }) => applyInput(currentTarget)}
      />
    </label>
  )
}

/** A text field for a colour as RRGGBB. It also accepts AARRGGBB, where AA is the opacity, and RGB as a short form. */
export function VomoColorPickerInput(props: Props) {
  const parse = (text: string) => {
    const digits = text.replace('#', '')
    if (digits.length === 8) return StringColorExtension.toColor(digits)
    if (digits.length !== 6 && digits.length !== 3) return undefined
    // RRGGBB doesn't contain the opacity of the colour, so the current opacity stays.
    const opaque = StringColorExtension.toColor(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits)
    return ColorExt.withOpacity(opaque, (props.color >>> 24) / 255)
  }
  const textOf = (color: number) => ColorExt.toHexString(color).slice(3).toUpperCase()
  return <HexField {...props} label={S.rgbLabel} size={9} textOf={textOf} parse={parse} />
}

/** A text field for the opacity of a colour in hex digits, from 00 to FF. */
export function VomoColorPickerAlphaInput(props: Props) {
  const parse = (text: string) =>
    text.length === 2 ? ColorExt.withOpacity(props.color, (Number.parseInt(text, 16) || 0) / 255) : undefined
  const textOf = (color: number) => ColorExt.toHexString(color).slice(1, 3).toUpperCase()
  return <HexField {...props} label={S.alphaLabel} size={2} textOf={textOf} parse={parse} />
}
