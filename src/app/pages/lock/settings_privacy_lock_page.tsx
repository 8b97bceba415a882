/*
 * Shows the lock settings straight from the preferences provider and keeps no state of its own.
 * The passcode row and the device switch write nothing here: they open another page or start the
 * device setup, and the rows change once the watched preferences do. If the user cancels such a
 * step, the device switch therefore still shows the stored setting. The other two switches write
 * their preference at once.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import { enableDeviceUnlock } from './unlock_methods.ts'

/** Page with settings for the passcode, for unlocking with the device, and for when the diary locks. */
export function SettingsPrivacyLockPage() {
  // Used only for writing. The displayed values come from the watches below.
  const lock = useNotifier(proConfigStateProvider)
  // Reduced to a boolean because the row only has to choose between the page that removes a
  // passcode and the one that creates it.
  const hasCode = useWatch(proConfigStateProvider, ({ screenLock }) => screenLock !== '')
  // Any type other than 0 turns the switch on, whichever kind of device check it is. The flag also
  // decides whether the row for `autoUnlock` is shown; hiding that row doesn't write to
  // `autoUnlock` here.
  const hasKey = useWatch(proConfigStateProvider, ({ appLockType }) => appLockType !== 0)
  const autoUnlock = useWatch(proConfigStateProvider, (config) => config.autoUnlock)
  const lockOnBackground = useWatch(proConfigStateProvider, (config) => config.lockOnBackground)
  return (
    <>
      <ScreenReaderTitle text={S.appLock} />
      <AppSection>
        <AppListTile
          title={S.appPasswordLock}
          valueText={hasCode ? S.setUp : S.notSet}
          onTap={() =>
            void (hasCode
              ? NavigationHelper.goCancelScreenLock('code')
              : NavigationHelper.goCreateScreenLock())
          }
        />
        <AppSwitchListTile
          title={S.appLock}
          subtitle={S.faceFingerprintPassword}
          value={hasKey}
          onChanged={(isOn) =>
            void (isOn ? enableDeviceUnlock() : NavigationHelper.goCancelScreenLock('device'))
          }
        />
        {hasKey && (
          <AppSwitchListTile
            title={S.autoUseAppLock}
            subtitle={S.autoUseAppLockDesc}
            value={autoUnlock}
            onChanged={(isOn) => lock.change('autoUnlock', isOn)}
          />
        )}
        <AppSwitchListTile
          title={S.lockAppWhenBackground}
          value={lockOnBackground}
          onChanged={(isOn) => lock.change('lockOnBackground', isOn)}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
