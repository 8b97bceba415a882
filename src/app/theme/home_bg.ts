import { createContext, useContext } from 'react'
import { retryOnReconnect } from '#app/bridge/connection.ts'
import { media } from '#app/bridge/media.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import { customThemeColorProvider } from './custom_theme_color.ts'

/** The picture that the person has put behind the home page. */
class HomeBgState extends RecordNotifier<'homeBackgroundConfig'> {
  constructor() {
    super('homeBackgroundConfig')
  }

  update(config: HomeBackgroundConfig): void {
    if (!isDeepEqual(config, this.state)) void this.replace(config)
  }
}

export const homeBgProvider = notifierProvider('homeBgProvider', () => new HomeBgState())

/** That of the custom theme, if it brings one, or else the person's own. */
export const chosenHomeBgProvider = provider<HomeBackgroundConfig>(
  'chosenHomeBgProvider',
  (ref) => backgroundOf(ref.watch(customThemeColorProvider)) ?? ref.watch(homeBgProvider),
)

/** Backgrounds whose picture can't be fetched now: a link without a network, or a file that only another device has. */
class MissingHomeBgs extends Notifier<readonly HomeBackgroundConfig[]> {
  build(): readonly HomeBackgroundConfig[] {
    return []
  }

  add(config: HomeBackgroundConfig): void {
    this.state = [...this.state, config]
    const tryAgain = () => {
      this.state = []
    }
    addEventListener('online', tryAgain, { once: true })
    // While the core is away, so are the diary's own pictures.
    retryOnReconnect(tryAgain)
  }
}

export const missingHomeBgsProvider = notifierProvider('missingHomeBgsProvider', () => new MissingHomeBgs())

/** The one that a preview shows. */
export const PreviewedHomeBg = createContext<HomeBackgroundConfig | undefined>(undefined)

/** The background in force. */
export function useHomeBg(): HomeBackgroundConfig {
  const chosen = useWatch(chosenHomeBgProvider)
  const missing = useWatch(missingHomeBgsProvider)
  return withoutMissingPicture(useContext(PreviewedHomeBg) ?? chosen, missing)
}

/** Without its picture the page is as without any, since white words need something dark below. */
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

/** What a theme brings. Themes come from anywhere, and the rest of the diary is no business of theirs. */
export function backgroundOf(theme: ThemeColor | null): HomeBackgroundConfig | null {
  const config = theme?.homeBg
  if (!config) return null
  const image = config.backgroundImage
  if (isWebLink(image) || !/[/\\]/.test(image)) return config
  return { ...config, backgroundImage: `homeBackground/${fileNameOf(image)}` }
}

/** What the home page draws with. Null stands for the theme's own. */
export const HomeBg = {
  hasBg: ({ backgroundImage }: HomeBackgroundConfig): boolean => backgroundImage !== '',

  /**
   * The address of the picture for a page of so many device pixels. A new picture has a new one, even where it took the
   * place of the old.
   */
  fullBgPath({ backgroundImage, updateTime }: HomeBackgroundConfig, width: number, height: number): string {
    const urlOf = isWebLink(backgroundImage) ? media.keptUrl : media.stillUrl
    const url = urlOf(backgroundImage, width, height)
    return url.startsWith('/media') ? `${url}&updateTime=${updateTime}` : url
  },

  /** The picture has to show through the page. */
  backgroundColor: (config: HomeBackgroundConfig): 'transparent' | null =>
    HomeBg.hasBg(config) ? 'transparent' : null,

  /** How bright the signs in the phone's own bar are. */
  statusBarStyle: (config: HomeBackgroundConfig): 'dark' | 'light' | null =>
    HomeBg.hasBg(config) ? (config.darkStatusBar ? 'dark' : 'light') : null,

  titleTintColor: (config: HomeBackgroundConfig): number | null =>
    HomeBg.hasBg(config) ? (config.darkTitleBar ? 0xff201a18 : 0xffffffff) : null,

  diaryContainerBgAlpha: (config: HomeBackgroundConfig): number =>
    HomeBg.hasBg(config) ? config.diaryAlpha : 1,
}
