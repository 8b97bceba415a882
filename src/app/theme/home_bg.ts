import { createContext, useContext } from 'react'
import { retryOnReconnect } from '#app/bridge/connection.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { customThemeColorProvider } from './custom_theme_in_use/custom_theme_color.ts'

/** The background picture of the home page that the user has chosen. */
class HomeBgState extends SettingRecordNotifier<'homeBackgroundConfig'> {
  constructor() {
    super('homeBackgroundConfig')
  }

  update(config: HomeBackgroundConfig): void {
    if (!isDeepEqual(config, this.state)) void this.replace(config)
  }
}

export const homeBgProvider = notifierProvider('homeBgProvider', () => new HomeBgState())

/** The background of the home page: that of the custom theme, if it has one, otherwise the one that the user has chosen. */
export const chosenHomeBgProvider = provider<HomeBackgroundConfig>(
  'chosenHomeBgProvider',
  (ref) => backgroundOfTheme(ref.watch(customThemeColorProvider)) ?? ref.watch(homeBgProvider),
)

/**
 * Backgrounds of the home page whose picture can't be loaded now: a web link without a network, or a file that only another
 * device has.
 */
class MissingHomeBgs extends Notifier<readonly HomeBackgroundConfig[]> {
  build(): readonly HomeBackgroundConfig[] {
    return []
  }

  add(config: HomeBackgroundConfig): void {
    const isListening = this.state.length > 0
    this.state = [...this.state, config]
    if (isListening) return
    const controller = new AbortController()
    const retry = () => {
      controller.abort()
      stopWaiting()
      this.state = []
    }
    addEventListener('online', retry, { signal: controller.signal })
    // Tries to load the background pictures again once the core can be reached, because the page loads them from the core.
    const stopWaiting = retryOnReconnect(retry)
  }
}

export const missingHomeBgsProvider = notifierProvider('missingHomeBgsProvider', () => new MissingHomeBgs())

/** Background that a preview of the home page shows instead of the current one. */
export const PreviewedHomeBg = createContext<HomeBackgroundConfig | undefined>(undefined)

/** Returns the background with which the home page or its preview is drawn now. */
export function useHomeBg(): HomeBackgroundConfig {
  const chosen = useWatch(chosenHomeBgProvider)
  const missing = useWatch(missingHomeBgsProvider)
  return withoutMissingPicture(useContext(PreviewedHomeBg) ?? chosen, missing)
}

/**
 * Returns the background, but without a picture if the picture can't be loaded now. White text that was meant for a dark
 * picture would be invisible without it.
 */
export function withoutMissingPicture(
  config: HomeBackgroundConfig,
  missing: readonly HomeBackgroundConfig[],
): HomeBackgroundConfig {
  const isMissing = missing.some(
    ({ backgroundImage, updateTime }) =>
      backgroundImage === config.backgroundImage && updateTime === config.updateTime,
  )
  return isMissing ? { ...config, backgroundImage: '' } : config
}

/**
 * Returns the background of a theme, or null if it has none. Themes come from strangers, so the path of the picture is
 * restricted to the folder of backgrounds.
 */
export function backgroundOfTheme(theme: ThemeColor | null): HomeBackgroundConfig | null {
  const config = theme?.homeBg
  if (!config) return null
  const image = config.backgroundImage
  if (isWebLink(image) || !/[/\\]/.test(image)) return config
  return { ...config, backgroundImage: `homeBackground/${fileNameOf(image)}` }
}

/** How the home page is drawn on a background picture. Null means that the theme decides. */
export const HomeBg = {
  hasBg: ({ backgroundImage }: HomeBackgroundConfig): boolean => backgroundImage !== '',

  /**
   * Returns the URL of the background picture for a page of this size in device pixels. A new picture always has a new URL,
   * even if it has replaced a file of the same name.
   */
  fullBgPath({ backgroundImage, updateTime }: HomeBackgroundConfig, width: number, height: number): string {
    const url = mediaUrls.thumbnailUrl(backgroundImage, width, height)
    return url.startsWith('/media') ? `${url}&updateTime=${updateTime}` : url
  },

  /**
   * Returns whether the icons in the phone's status bar are dark or light on a background picture. Null without a picture: the
   * theme decides.
   */
  statusBarStyle: (config: HomeBackgroundConfig): 'dark' | 'light' | null =>
    HomeBg.hasBg(config) ? (config.darkStatusBar ? 'dark' : 'light') : null,

  titleTintColor: (config: HomeBackgroundConfig): number | null =>
    HomeBg.hasBg(config) ? (config.darkTitleBar ? 0xff201a18 : 0xffffffff) : null,

  diaryContainerBgAlpha: (config: HomeBackgroundConfig): number =>
    HomeBg.hasBg(config) ? config.diaryAlpha : 1,
}
