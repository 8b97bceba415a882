import { useState } from 'react'
import { PermissionHelper } from '#app/device/permission_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { autoLocationProvider } from '#app/state/preferences/auto_location.ts'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

/**
 * Switch for filling in the place of new entries automatically. It asks for the location permission at once, so that new
 * entries don't have to.
 */
export function AutoLocationSwitch() {
  const isOn = useWatch(autoLocationProvider)
  const autoLocation = useNotifier(autoLocationProvider)
  const [isAsking, setAsking] = useState(false)
  const change = async (wanted: boolean) => {
    setAsking(true)
    const isAllowed = !wanted || (await PermissionHelper.checkLocationPermission())
    setAsking(false)
    if (isAllowed) autoLocation.update(wanted)
  }
  return (
    <AppSwitchListTile
      title={S.autoLocationOnNewDiary}
      subtitle={S.autoLocationOnNewDiaryDesc}
      value={isOn}
      {...(!isAsking && { onChanged: (value: boolean) => void change(value) })}
    />
  )
}
