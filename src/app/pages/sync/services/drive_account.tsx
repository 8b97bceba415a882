import { XIcon } from '@phosphor-icons/react/X'
import { core } from '#app/bridge/core.ts'
import { openInBrowser } from '#app/device/external_link.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './drive_account.module.css'

export function AliYunAccount() {
  const { aliSyncConfig } = useWatch(syncConfigProvider)
  return (
    <DriveAccount type="aliYunDriver" isAuthorized={aliSyncConfig !== null} name={aliSyncConfig?.nickname} />
  )
}

export function BaiduAccount() {
  const { baiDuSyncConfig, baiDuUserInfo } = useWatch(syncConfigProvider)
  return (
    <DriveAccount
      type="baiduDriver"
      isAuthorized={baiDuSyncConfig !== null}
      name={baiDuSyncConfig === null ? undefined : baiDuUserInfo?.baiduName}
    />
  )
}

/** Icon that shows that a tap removes the app's authorization for the cloud drive. */
function ClearMark() {
  return (
    <span className={styles.clear}>
      <XIcon size={12} weight="bold" />
    </span>
  )
}

interface Props {
  readonly type: 'aliYunDriver' | 'baiduDriver'
  readonly isAuthorized: boolean
  readonly name: string | undefined
}

/** Row with the user's account of a cloud drive. A tap authorizes the app to use the drive, or removes the authorization. */
function DriveAccount({ type, isAuthorized, name }: Props) {
  const config = useNotifier(syncConfigProvider)
  const clear = async () => {
    const isSure = await NavigationHelper.showWarn({
      title: S.clearOAuthConfirmTitle,
      content: S.clearOAuthConfirmBody,
    })
    if (isSure) config.forgetAccount(type)
  }
  const authorize = async () => {
    // Removes the account of an earlier authorization before the user authorizes the app again.
    if (type === 'baiduDriver') config.forgetAccount(type)
    try {
      openInBrowser(await core.sync.authorize(type))
    } catch (error) {
      ToastHelper.showToast(S.authorizationFailedRetryWithError(localizedErrorText(error)))
    }
  }
  return (
    <AppSection>
      <AppListTile
        title={name ?? S.obtainAuthorization}
        trailing={isAuthorized && type === 'aliYunDriver' ? <ClearMark /> : undefined}
        onTap={() => void (isAuthorized ? clear() : authorize())}
      />
    </AppSection>
  )
}
