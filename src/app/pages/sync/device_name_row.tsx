import { useEffect, useState } from 'react'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly title: string
  /** Name of this device that other devices see until the user chooses one. */
  readonly defaultName?: string
}

/** Row with this device's name, as other devices see it. A tap changes the name. */
export function DeviceNameRow({ title, defaultName = '' }: Props) {
  const deviceName = useDeviceName(useWatch(syncConfigProvider)) || defaultName
  const config = useNotifier(syncConfigProvider)
  const rename = async () => {
    const name = await NavigationHelper.showEditDialog({ text: deviceName, hint: S.deviceNameLabel })
    if (name !== null) config.change('deviceName', await PinYin.spell(name))
  }
  return (
    <AppListTile
      title={title}
      subtitle={S.deviceNameRenameHint}
      valueText={deviceName}
      onTap={() => void rename()}
    />
  )
}

/** Returns the device's name in Latin letters. The conversion takes a moment. */
function useDeviceName(preference: SyncPreference): string {
  const [name, setName] = useState(preference.deviceName)
  useEffect(() => {
    let isCancelled = false
    void SyncPreference.syncDeviceName(preference, AppHelper.facts.deviceModel).then((name) => {
      if (!isCancelled) setName(name)
    })
    return () => {
      isCancelled = true
    }
  }, [preference])
  return name
}
