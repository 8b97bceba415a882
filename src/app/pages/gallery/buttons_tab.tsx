/*
 * Shows the app's buttons, toolbar items and switches side by side in their sizes and looks, so
 * they can be tried by hand. Most handlers just show a toast with a text, which proves that the
 * tap arrived. The selectable widgets share one boolean, so using one of them also moves the
 * others. Nothing is stored beyond that local state.
 */
import { ArrowCounterClockwiseIcon } from '@phosphor-icons/react/ArrowCounterClockwise'
import { DotsThreeIcon } from '@phosphor-icons/react/DotsThree'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { MoonIcon } from '@phosphor-icons/react/Moon'
import { StarIcon } from '@phosphor-icons/react/Star'
import { useState } from 'react'
import { S } from '../../../common/texts/s.ts'
import { ToastHelper } from '../../layers/toast_helper.ts'
import { AppButton } from '../../widgets/app_button.tsx'
import {
  AppCirclePrimaryButton,
  AppCircleSecondaryView,
  AppClearView,
  AppConfirmView,
} from '../../widgets/app_circle_button.tsx'
import { AppSection } from '../../widgets/app_section.tsx'
import { AppSwitch } from '../../widgets/app_switch.tsx'
import { IconButton } from '../../widgets/icon_button.tsx'
import { ToolbarSvgItem } from '../../widgets/toolbar_svg_item.tsx'
import styles from './gallery_page.module.css'

/**
 * The moon item and the last two switches get no handler, so they stay as they are: not selected,
 * on and off. The pin item has three handlers: a tap flips the shared state, while a double tap
 * and a long press show different toasts.
 */
export function ButtonsTab() {
  // The star and the first switch show this value, the pin and the second switch its opposite. At
  // the start the star is selected and the pin is not. A tap on the pin sets it to false, which
  // selects the pin, clears the star, and turns the first switch off and the second on.
  const [isOn, setIsOn] = useState(true)
  // Returns a handler instead of showing the toast itself, because `tell(...)` is called while
  // rendering. Without the inner function, the toasts would appear at each render and not on a
  // tap.
  const tell = (text: string) => () => ToastHelper.showToast(text)
  return (
    <>
      <AppSection header="AppButton">
        <div className={styles.group}>
          <AppButton text={S.complete} onTap={tell(S.complete)} />
          <AppButton look="secondary" text={S.timeNow} onTap={tell(S.timeNow)} />
          <AppButton size="large" text={S.exportPdfHtmlTitle} onTap={tell(S.saveSuccess)} />
          <AppButton size="small" text={S.view} onTap={tell(S.view)} />
          <AppButton size="small" look="secondary" text={S.reset} onTap={tell(S.reset)} />
          <AppButton look="link" text={S.goToSettings} onTap={tell(S.goToSettings)} />
        </div>
      </AppSection>
      <AppSection header="AppCirclePrimaryButton · IconButton">
        <div className={styles.group}>
          <AppClearView onTap={tell(S.close)} />
          <AppConfirmView onTap={tell(S.done)} />
          <AppCirclePrimaryButton icon={StarIcon} label={S.rating} onTap={tell(S.rating)} />
          <AppCircleSecondaryView icon={ArrowCounterClockwiseIcon} label={S.undo} onTap={tell(S.undo)} />
          <IconButton label={S.edit} onTap={tell(S.edit)} onLongPress={tell(S.viewDetail)}>
            <DotsThreeIcon size={22} weight="bold" />
          </IconButton>
        </div>
      </AppSection>
      <AppSection header="ToolbarSvgItem">
        <div className={styles.group}>
          <ToolbarSvgItem icon={StarIcon} label={S.rating} selected={isOn} onTap={() => setIsOn(!isOn)} />
          <ToolbarSvgItem
            icon={MapPinIcon}
            label={S.location}
            selected={!isOn}
            onTap={() => setIsOn(!isOn)}
            onDoubleTap={tell(S.viewDetail)}
            onLongPress={tell(S.remove)}
          />
          <ToolbarSvgItem icon={MoonIcon} label={S.weather} selected={false} />
        </div>
      </AppSection>
      <AppSection header="AppSwitch">
        <div className={styles.group}>
          <AppSwitch label={S.showDate} value={isOn} onChanged={setIsOn} />
          <AppSwitch label={S.showSign} value={!isOn} onChanged={() => setIsOn(!isOn)} />
          <AppSwitch label={S.showTags} value />
          <AppSwitch label={S.showComment} value={false} />
        </div>
      </AppSection>
    </>
  )
}
