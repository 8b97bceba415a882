/*
 * Opens a bottom sheet about a new app version and remembers when the user ignores it. The choice
 * is stored under a key for each version, which showNewVersion checks before it opens the sheet.
 */
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import type { AppVersionInfo } from '#common/records/account/app_version_info.ts'
import { S } from '#common/texts/s.ts'
import styles from './new_version.module.css'

/**
 * Reading and writing both go through this function, so the keys match. Version 121 gives
 * 'ignore_version_121', which says nothing about version 122.
 */
const ignoreKey = (version: number) => `ignore_version_${version}`

/** Tells the user about a new app version, unless they have chosen to ignore that version. */
export function showNewVersion(info: AppVersionInfo | null): void {
  if (!info || KVHelper.get(ignoreKey(info.version)) === true) return
  void NavigationHelper.showBottomDialog(<NewVersion info={info} />, {
    haptic: false,
    showDragHandle: true,
    surfaceColor: true,
  })
}

function NewVersion({ info: { version, versionName, detail } }: { readonly info: AppVersionInfo }) {
  const ignore = () => {
    void KVHelper.put(ignoreKey(version), true)
    NavigationHelper.pop()
  }
  // Neither this nor the button for later stores anything, so the sheet can appear again for the
  // same version. The sheet is closed before the market opens.
  const update = () => {
    NavigationHelper.pop()
    NavigationHelper.toMarket()
  }
  return (
    <div className={styles.sheet}>
      <h2 className={styles.title}>{S.newVersionFound(versionName, version)}</h2>
      <p className={styles.detail}>{detail}</p>
      <div className={styles.buttons}>
        <button type="button" onClick={ignore}>
          {S.ignoreVersion}
        </button>
        <button type="button" onClick={() => NavigationHelper.pop()}>
          {S.later}
        </button>
        <AppButton text={S.updateNow} onTap={update} />
      </div>
    </div>
  )
}
