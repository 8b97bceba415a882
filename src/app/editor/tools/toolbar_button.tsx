/*
 * Turns the description of a button into a toolbar item. The button's own hook runs at each render
 * and can override its icon and its set or disabled state, while taps go back to the button
 * together with the context.
 */
import { useRef } from 'react'
import { ToolbarSvgItem } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import type { EditButton, EditButtonContext } from './edit_button.ts'

interface Props {
  readonly button: EditButton
  readonly context: EditButtonContext
  readonly size?: number
}

/**
 * An empty state lets the defaults in `ToolbarButton` apply: the button's own icon, not set, not
 * disabled.
 */
const noState: NonNullable<EditButton['useButtonState']> = () => ({})

/** Draws an `EditButton`, in the toolbar and in `RichTextPanel`. */
export function ToolbarButton({ button, context, size }: Props) {
  const { label, useButtonState = noState, onTap, onDoubleTap, onLongPress } = button
  // This is a hook, so one mounted component has to keep the same button. `RichTextPanel` ensures
  // that with `key={button.id}`.
  const { icon = button.icon, customIcon, isSet = false, isDisabled = false } = useButtonState(context)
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
        onTap={() => element.current && onTap(context, element.current)}
        onDoubleTap={onDoubleTap && (() => onDoubleTap(context))}
        onLongPress={onLongPress && (() => onLongPress(context))}
      />
    </span>
  )
}
