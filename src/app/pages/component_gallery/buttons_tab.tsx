import { ArrowCounterClockwiseIcon } from '@phosphor-icons/react/ArrowCounterClockwise'
import { DotsThreeIcon } from '@phosphor-icons/react/DotsThree'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { MoonIcon } from '@phosphor-icons/react/Moon'
import { StarIcon } from '@phosphor-icons/react/Star'
import { useState } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import {
  AppCirclePrimaryButton,
  AppCircleSecondaryView,
  AppClearView,
  AppConfirmView,
} from '#app/widgets/buttons/app_circle_button.tsx'
import { AppSwitch } from '#app/widgets/buttons/app_switch.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { ToolbarSvgItem } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './component_gallery_page.module.css'

export function ButtonsTab() {
  const [isOn, setIsOn] = useState(true)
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
      <AppSection header="PillTextField">
        <div className={styles.group}>
          <PillTextField hint={S.templateSearchHint} />
          <PillTextField isInBar hasGlass hint={S.searchTags} onClear={tell(S.clear)} />
        </div>
      </AppSection>
    </>
  )
}
