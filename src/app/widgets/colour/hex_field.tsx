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
  /** The colour that the text means, or undefined while it means none yet. */
  readonly read: (text: string) => number | undefined
}

/** The colour in digits. What somebody types stays as it is typed until something else changes the colour. */
function HexField({ color, onChanged, label, size, textOf, read }: FieldProps) {
  const [typed, setTyped] = useState({ text: textOf(color), color })
  const take = (field: HTMLInputElement) => {
    const { selectionStart: caret } = field
    const [digits = ''] = /^#?[\dA-F]{0,8}/.exec(field.value.toUpperCase()) ?? []
    const text = digits.slice(0, size)
    field.value = text
    field.setSelectionRange(caret, caret)
    const meant = read(text)
    setTyped({ text, color: meant ?? color })
    if (meant !== undefined) onChanged(meant)
  }
  const onChange = ({ currentTarget: field, nativeEvent }: ChangeEvent<HTMLInputElement>) => {
    // An input method still looks for what is meant.
    if (nativeEvent instanceof InputEvent && nativeEvent.isComposing) setTyped({ text: field.value, color })
    else take(field)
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
        onCompositionEnd={({ currentTarget }) => take(currentTarget)}
      />
    </label>
  )
}

/** RRGGBB. It also reads AARRGGBB, and three digits for six. */
export function VomoColorPickerInput(props: Props) {
  const read = (text: string) => {
    const digits = text.replace('#', '')
    if (digits.length === 8) return StringColorExtension.toColor(digits)
    if (digits.length !== 6 && digits.length !== 3) return undefined
    // It says nothing of how dense the colour is.
    const opaque = StringColorExtension.toColor(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits)
    return ColorExt.withOpacity(opaque, (props.color >>> 24) / 255)
  }
  const textOf = (color: number) => ColorExt.toHexString(color).slice(3).toUpperCase()
  return <HexField {...props} label={S.rgbLabel} size={9} textOf={textOf} read={read} />
}

/** How dense the colour is, from 00 to FF. */
export function VomoColorPickerAlphaInput(props: Props) {
  const read = (text: string) =>
    text.length === 2 ? ColorExt.withOpacity(props.color, (Number.parseInt(text, 16) || 0) / 255) : undefined
  const textOf = (color: number) => ColorExt.toHexString(color).slice(1, 3).toUpperCase()
  return <HexField {...props} label={S.alphaLabel} size={2} textOf={textOf} read={read} />
}
