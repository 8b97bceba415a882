/*
 * Edits a draft of the share settings and hands it back as the result of the sheet. Each switch
 * changes only the local copy; the confirm button pops the sheet with that copy, and nothing here
 * writes to the stored settings.
 */
import { useState } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import type { ShareConfig } from '#common/records/preferences/share_config.ts'
import { S } from '#common/texts/s.ts'
import styles from './share_preference_page.module.css'

/**
 * The type admits each field of the settings, but a row suits only on/off fields. For a number
 * such as `cardAlpha`, the switch would replace the value with a boolean.
 */
type Switch = readonly [field: keyof ShareConfig, title: string]

/** Sheet with settings for what a shared picture contains. They apply when the user confirms. */
export function SharePreferencePage({ config }: { readonly config: ShareConfig }) {
  // `config` is only the starting value. If the prop changes while the sheet is open, the draft
  // stays as it is.
  const [chosen, choose] = useState(config)
  const { titleId } = useLayer()
  // The update builds on the latest draft rather than on the one of this render, so quick changes
  // of two switches are both kept.
  const rows = (...switches: readonly Switch[]) => (
    <AppSection>
      {switches.map(([field, title]) => (
        <AppSwitchListTile
          key={field}
          title={title}
          value={Boolean(chosen[field])}
          onChanged={(value) => choose((now) => ({ ...now, [field]: value }))}
        />
      ))}
    </AppSection>
  )
  return (
    <>
      <header className={styles.head}>
        <h2 id={titleId}>{S.shareConfig}</h2>
        <AppButton text={S.confirm} size="small" onTap={() => NavigationHelper.pop(chosen)} />
      </header>
      {rows(['showAvatar', S.showAvatar], ['showNickname', S.showNickname], ['showSlogan', S.showSign])}
      {rows(
        ['expandImage', S.shareExpandImage],
        ['showComment', S.showComment],
        ['showTags', S.showTags],
        ['showAppInfo', S.showAppInfo],
      )}
      <AppSafeBottomSpace />
    </>
  )
}
