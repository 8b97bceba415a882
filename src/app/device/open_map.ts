import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { showChoicePopover } from '#app/widgets/dialogs/choice_popover.tsx'
import { type MapApp, mapLink } from '#common/places/map_links.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'

const mapNames: Readonly<Record<MapApp, () => string>> = {
  baidu: () => S.mapAppBaidu,
  amap: () => S.mapAppAmap,
  tencent: () => S.mapAppTencent,
  google: () => S.mapAppGoogle,
}

/**
 * Shows a place on a map. If several map apps are installed, a menu at the button asks for one. Returns false if there are no
 * coordinates or no map could be opened.
 */
export async function openMap(
  button: HTMLElement,
  text: string,
  extra: DiaryLocationExtra | null,
): Promise<boolean> {
  const webLink = extra && mapLink('web', text, extra)
  if (!webLink) return false
  const installed = await core.places.mapApps().catch(() => [])
  const choices = installed.map((app) => ({ text: mapNames[app](), value: app }))
  const app =
    choices.length > 1 ? await showChoicePopover(button, '/LocationMapSheet', choices) : installed[0]
  // The user has closed the menu without choosing a map app, so no map is wanted.
  if (app === null) return true
  try {
    openInBrowser((app && mapLink(app, text, extra)) ?? webLink)
    return true
  } catch {
    ToastHelper.showToast(S.installMapSoftwareHint)
    return false
  }
}
