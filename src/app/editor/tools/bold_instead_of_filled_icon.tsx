import type { Icon } from '@phosphor-icons/react'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'

/** For icons that are unrecognizable when filled: they become bold where other icons are filled. */
export function boldInsteadOfFilledIcon(Icon: Icon): ToolbarIcon {
  return ({ size = 22, weight }) => <Icon size={size} weight={weight === 'fill' ? 'bold' : 'regular'} />
}
