import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { launcherIconProvider } from '#app/state/preferences/launcher_icon.ts'
import { launcherIconPath } from '#common/device/launcher_icons.ts'

/**
 * Shows the app icon that the user has chosen in the browser tab, because every loaded page starts with the default icon. An
 * installed app gets its icon from the web manifest.
 */
export function setFaviconToLauncherIcon(container: ProviderContainer): () => void {
  return container.listen(
    launcherIconProvider,
    (icon) => {
      const link = document.querySelector<HTMLLinkElement>('link[rel="icon"]')
      if (link) link.href = launcherIconPath(icon)
    },
    { immediate: true },
  )
}
