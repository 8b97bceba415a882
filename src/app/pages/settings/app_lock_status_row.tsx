import { LockSimpleIcon } from '@phosphor-icons/react/LockSimple'
import { LockSimpleOpenIcon } from '@phosphor-icons/react/LockSimpleOpen'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { ProConfigMapper } from '#common/records/preferences/lock_and_mood_config.ts'
import { S } from '#common/texts/s.ts'

/** Row that shows whether the diary has a lock, and opens the settings for the lock. */
export function AppLockStatusRow() {
  const hasLock = useWatch(proConfigStateProvider, ProConfigMapper.hasAppLock)
  return (
    <AppListTile
      title={S.appLock}
      subtitle={S.appLockDesc}
      trailing={
        hasLock ? (
          <LockSimpleIcon size={22} color="var(--primary)" />
        ) : (
          <LockSimpleOpenIcon size={22} color="var(--quiet)" />
        )
      }
      onTap={NavigationHelper.showAppLockSelector}
    />
  )
}
