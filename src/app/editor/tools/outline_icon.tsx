import type { Icon } from '@phosphor-icons/react'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'

/** For a sign that would be a box with a hole in it when it is filled: it grows bold where others are filled. */
export function outlineIcon(Icon: Icon): ToolbarIcon {
  return ({ size = 22, weight }) => <Icon size={size} weight={weight === 'fill' ? 'bold' : 'regular'} />
}
