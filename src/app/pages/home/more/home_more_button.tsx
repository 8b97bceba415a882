/*
 * Button that opens the home page's menu next to itself, with the span around the icon button as
 * the element to attach to.
 */
import { DotsThreeIcon } from '@phosphor-icons/react/DotsThree'
import { useRef } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import { HomeMorePopup, homeMorePopupPageName } from './home_more_popup.tsx'

export function HomeMoreButton() {
  const place = useRef<HTMLSpanElement>(null)
  const open = () => {
    if (!place.current) return
    NavigationHelper.vibrate()
    // The menu's items pass this same tag to dismissTopDialog to close the popup.
    void NavigationHelper.showAttached(place.current, <HomeMorePopup />, { tag: homeMorePopupPageName })
  }
  return (
    <span ref={place}>
      <IconButton label={S.moreActions} onTap={open}>
        <DotsThreeIcon size={26} />
      </IconButton>
    </span>
  )
}
