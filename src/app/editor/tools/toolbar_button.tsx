import { useRef } from 'react'
import { ToolbarSvgItem } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import type { EditButton, EditTools } from './edit_button.ts'

interface Props {
  readonly button: EditButton
  readonly tools: EditTools
  readonly size?: number
}

const noState: NonNullable<EditButton['useButtonState']> = () => ({})

/** Draws an `EditButton`, in the toolbar and in `RichTextPanel`. */
export function ToolbarButton({ button, tools, size }: Props) {
  const { label, useButtonState = noState, onTap, onDoubleTap, onLongPress } = button
  const { icon = button.icon, customIcon, isSet = false, isDisabled = false } = useButtonState(tools)
  const element = useRef<HTMLSpanElement>(null)
  return (
    <span ref={element}>
      <ToolbarSvgItem
        icon={icon}
        customIcon={customIcon}
        label={label()}
        size={size}
        selected={isSet}
        disabled={isDisabled}
        onTap={() => element.current && onTap(tools, element.current)}
        onDoubleTap={onDoubleTap && (() => onDoubleTap(tools))}
        onLongPress={onLongPress && (() => onLongPress(tools))}
      />
    </span>
  )
}
