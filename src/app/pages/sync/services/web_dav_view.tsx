/*
 * Shows the WebDAV account and lets the user edit it one field at a time. The rows read the
 * account from a shared provider, and `useEdit` writes a changed field back through its notifier,
 * which updates the rows. The password takes a longer way: the provider may hold just a
 * placeholder, and `usePassword` then fetches the real text from the core.
 */
import { EyeIcon } from '@phosphor-icons/react/Eye'
import { EyeSlashIcon } from '@phosphor-icons/react/EyeSlash'
import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { webDAVStateProvider } from '#app/state/sync/web_dav_account.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { secretPlaceholder } from '#common/settings/setting_records.ts'
import { S } from '#common/texts/s.ts'

/** Rows in which the user sees and changes the address, user name and password of the WebDAV server. */
export function WebDAVView() {
  const { url, user } = useWatch(webDAVStateProvider)
  const edit = useEdit()
  return (
    <AppSection header="WebDAV">
      <AppListTile
        title={S.webDAVUrl}
        subtitle={url}
        onTap={() => void edit('url', url, S.hintInputWebDAVUrl)}
      />
      <AppListTile
        title={S.webDAVUser}
        subtitle={user}
        onTap={() => void edit('user', user, S.hintInputWebDAVUser)}
      />
      <Password />
    </AppSection>
  )
}

/**
 * The hidden form has one asterisk per character, so it reveals the length. While a stored
 * password is still being fetched, the text is empty and no asterisks appear.
 */
function Password() {
  const [isShown, setShown] = useState(false)
  const password = usePassword()
  const edit = useEdit()
  const Eye = isShown ? EyeIcon : EyeSlashIcon
  return (
    <AppListTile
      title={S.webDAVPassword}
      subtitle={isShown ? password : '*'.repeat(password.length)}
      beside={
        <IconButton label={isShown ? S.hidePassword : S.showPassword} onTap={() => setShown(!isShown)}>
          <Eye size={20} />
        </IconButton>
      }
      onTap={() => void edit('password', password, S.hintInputWebDAVPassword)}
    />
  )
}

function useEdit() {
  const account = useNotifier(webDAVStateProvider)
  return async (field: keyof WebDAVInfo, text: string, hint: string) => {
    const answer = await NavigationHelper.goEditOrCreatePage({ text, hint })
    // Null means that the user left the edit page without an answer. An empty answer is saved,
    // which is how a field can be cleared.
    if (answer !== null) account.change(field, answer)
  }
}

/**
 * Returns the WebDAV password. The rest of the app only has a placeholder for a stored password, so this asks the core for it.
 */
function usePassword(): string {
  const { password } = useWatch(webDAVStateProvider)
  const [stored, setStored] = useState('')
  useEffect(() => {
    // Any other value is the real password, such as one the user has just entered, so there is
    // nothing to fetch.
    if (password !== secretPlaceholder) return
    // Set when the password changes or the row goes away, so that a late reply is ignored.
    let isCancelled = false
    core.settings.reveal('web_dav').then((text) => {
      // The core returns the whole stored account as text, and `salvage` turns it into a record
      // from which only the password is kept.
      if (text && !isCancelled) setStored(WebDAVInfo.salvage(String(text)).record.password)
    })
    return () => {
      isCancelled = true
    }
  }, [password])
  // Returns an empty string until the core has answered, and never the placeholder, so the
  // placeholder can't end up on the edit page as if it were the password.
  return password === secretPlaceholder ? stored : password
}
