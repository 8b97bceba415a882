/*
 * Keeps one on/off value in KVHelper and mirrors it in React state for display. Switching on needs
 * the location permission first, switching off doesn't, and a refusal leaves both untouched.
 */
import { useState } from 'react'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { PermissionHelper } from '#app/device/permission_helper.ts'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

const key = 'auto_location_on_new_diary'

/** The person is asked here, once, so that no new entry has to. */
export function AutoLocationOnNewDiary() {
  // A missing value counts as off. The store is read only when the component mounts.
  const [isOn, setOn] = useState(() => KVHelper.get(key) === true)
  const [isAsking, setAsking] = useState(false)
  const change = async (wanted: boolean) => {
    setAsking(true)
    const may = !wanted || (await PermissionHelper.checkLocationPermission())
    setAsking(false)
    if (!may) return
    void KVHelper.put(key, wanted)
    setOn(wanted)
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
