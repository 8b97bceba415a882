import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { useState } from 'react'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

const nothing = () => {}

export function RowsTab() {
  const [isOn, setIsOn] = useState(true)
  const [isNewestFirst, setIsNewestFirst] = useState(true)
  return (
    <>
      <AppSection>
        <AppListTile title={S.language} valueText={S.english} onTap={nothing} />
        <AppListTile title={S.imageDir} subtitle={S.imageDirDesc} onTap={nothing} />
        <AppListTile
          title={S.backgroundAndSettingsSection}
          subtitle={S.exportPdfHtmlGuide}
          valueText="2026"
          onTap={nothing}
        />
      </AppSection>
      <AppSection header={S.settings}>
        <AppListTile leading={<PaletteIcon size={22} />} title={S.themeColor} onTap={nothing} />
        <AppListTile
          leading={<TrashIcon size={22} />}
          title={S.delete}
          titleColor="var(--accent)"
          trailing={<AppButton size="small" look="secondary" text={S.view} onTap={nothing} />}
        />
      </AppSection>
      <AppSection>
        <AppSwitchListTile
          title={S.showFirstLevelTag}
          subtitle={S.showFirstLevelTagDesc}
          value={isOn}
          onChanged={setIsOn}
        />
        <AppSwitchListTile title={S.showDate} value={!isOn} onChanged={(value) => setIsOn(!value)} />
        <AppSwitchListTile title={S.showSign} value />
      </AppSection>
      <AppSection isOneOf header={S.order}>
        <AppCheckListTile
          title={S.orderByAddTimeDesc}
          selected={isNewestFirst}
          onChanged={() => setIsNewestFirst(true)}
        />
        <AppCheckListTile
          title={S.orderByAddTime}
          selected={!isNewestFirst}
          onChanged={() => setIsNewestFirst(false)}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
