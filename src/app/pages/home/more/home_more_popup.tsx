/*
 * Renders the menu behind the home page's button for more actions. The type of the current list
 * decides whether ordering and sharing are offered, while the calendar and card items are there
 * for every list. Each row is a MenuItem, which first closes the menu and then runs its action.
 * Actions that need the current state get the container or read from it when they are tapped.
 */
import type { Icon } from '@phosphor-icons/react'
import { CalendarDotsIcon } from '@phosphor-icons/react/CalendarDots'
import { CalendarPlusIcon } from '@phosphor-icons/react/CalendarPlus'
import { CardsThreeIcon } from '@phosphor-icons/react/CardsThree'
import { ExportIcon } from '@phosphor-icons/react/Export'
import { FunnelSimpleIcon } from '@phosphor-icons/react/FunnelSimple'
import { ImageIcon } from '@phosphor-icons/react/Image'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { changeHomeOrder } from '#app/pages/home/order_and_filter/change_home_order.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { diaryCardProvider } from '#app/state/preferences/general_preferences.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { S } from '#common/texts/s.ts'
import styles from './home_more_popup.module.css'
import { shareHomeList } from './share_home_list.ts'

/**
 * The button that opens the menu uses this name as the tag and MenuItem uses it to dismiss the
 * menu, so both must keep using this constant.
 */
export const homeMorePopupPageName = '/HomeMorePopup'

/** Menu with actions for the list that the home page shows, and for its calendar and cards. */
export function HomeMorePopup() {
  // Used for reads at the time of a tap. The calendar date, for example, is read only when the
  // user shares the calendar, so the menu does not need to watch it.
  const container = useContainer()
  // The selectors reduce the config to one boolean each. If both are false, the first section is
  // still rendered, but without items.
  const hasOrder = useWatch(homePageStateProvider, (config) => HomeDiaryType.hasOrder(config.homeDiaryType))
  const canShare = useWatch(homePageStateProvider, (config) => HomeDiaryType.canShare(config.homeDiaryType))
  const cardType = useWatch(diaryCardProvider)
  return (
    <div className={styles.menu}>
      <ScreenReaderTitle text={S.moreActions} />
      <section>
        {hasOrder && (
          <MenuItem
            icon={FunnelSimpleIcon}
            text={S.homeMoreOrderAndFilter}
            onTap={() => changeHomeOrder(container)}
          />
        )}
        {canShare && (
          <MenuItem icon={ExportIcon} text={S.shareCurrentPage} onTap={() => shareHomeList(container)} />
        )}
      </section>
      <section>
        <MenuItem
          icon={CalendarPlusIcon}
          text={S.shareCalendar}
          onTap={() => NavigationHelper.goShareCalendar(container.read(calendarDateProvider))}
        />
        <MenuItem
          icon={ImageIcon}
          text={S.calendarPictureConfig}
          onTap={NavigationHelper.showCalendarStyle}
        />
        <MenuItem
          icon={CalendarDotsIcon}
          text={S.calendarConfig}
          onTap={NavigationHelper.showCalendarStyle}
        />
      </section>
      <section>
        <MenuItem
          icon={CardsThreeIcon}
          text={S.cardStyle}
          subtitle={DiaryCardType.title(cardType)}
          onTap={() => NavigationHelper.goCustomDiaryCardTypePage(cardType)}
        />
      </section>
    </div>
  )
}

interface ItemProps {
  readonly icon: Icon
  readonly text: string
  /** Current value of the setting that the menu item changes. */
  readonly subtitle?: string
  /**
   * The result may be a promise, as with changeHomeOrder. MenuItem does not wait for it or use it.
   */
  readonly onTap: () => unknown
}

/**
 * The icon prop is renamed to Icon because JSX takes a lower-case tag for an HTML element and not
 * for a component.
 */
function MenuItem({ icon: Icon, text, subtitle, onTap }: ItemProps) {
  return (
    <button
      type="button"
      className={styles.item}
      onClick={() => {
        // The menu is dismissed before the action runs, so that a sheet or page opened by the
        // action comes after the menu has been told to close.
        NavigationHelper.dismissTopDialog(homeMorePopupPageName)
        void onTap()
      }}
    >
      <Icon size={18} />
      <span>
        {text}
        {subtitle && <span className={styles.now}> ({subtitle})</span>}
      </span>
    </button>
  )
}
