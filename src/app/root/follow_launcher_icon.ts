import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { launcherIconProvider } from '#app/state/preferences/launcher_icon.ts'
import { launcherPicture } from '#common/device/launcher_icons.ts'

/** A browser forgets the icon of its tab with the page. Its home screen asks the core for the same one. */
export function followLauncherIcon(container: ProviderContainer): () => void {
  return container.listen(
    launcherIconProvider,
    (icon) => {
      const link = document.querySelector<HTMLLinkElement>('link[rel="icon"]')
      if (link) link.href = launcherPicture(icon)
    },
    { immediate: true },
  )
}
