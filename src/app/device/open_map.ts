import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { type MapApp, mapLink } from '#common/places/map_links.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './outside_link.ts'

export const mapNames: Readonly<Record<MapApp, () => string>> = {
  baidu: () => S.mapAppBaidu,
  amap: () => S.mapAppAmap,
  tencent: () => S.mapAppTencent,
  google: () => S.mapAppGoogle,
}

/** Shows a place in a map. False when it has no coordinates, or no map opens. */
export async function openMap(text: string, extra: DiaryLocationExtra): Promise<boolean> {
  const onWeb = mapLink('web', text, extra)
  if (onWeb === undefined) return false
  const installed = await core.places.mapApps().catch(() => [])
  const app = installed.length > 1 ? await NavigationHelper.chooseMapApp(installed) : (installed[0] ?? 'web')
  // Who chose none of them wants no map at all.
  if (app === null) return true
  try {
    openInBrowser(mapLink(app, text, extra) ?? onWeb)
    return true
  } catch {
    ToastHelper.showToast(S.installMapSoftwareHint)
    return false
  }
}
