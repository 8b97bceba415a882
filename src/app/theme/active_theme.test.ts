/*
 * Checks how the device's dark mode, the stored settings and the custom theme together decide
 * colours, background and font. Except for the test of picture URLs, each test starts a core,
 * makes changes through notifiers and reads the result from providers of the same container. All
 * tests share one fake `matchMedia` result. Provider state is mostly read right after a change,
 * whereas stored settings and the check for font files take longer and are awaited with
 * `vi.waitFor`.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { beforeEach, expect, test, vi } from 'vitest'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { CustomThemeConfig } from '#common/records/themes/chosen_themes.ts'
import { ThemeFont } from '#common/records/themes/describe_theme_font.ts'
import { FontPreference } from '#common/records/themes/font_preference.ts'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { VomoThemes } from '#core/db/seed/built_in_themes.ts'
import { startInProcessCore } from '../../../test/in_process_core.ts'
import { activeThemeProvider } from './active_theme.ts'
import { vomoThemeColorProvider } from './chosen_seed_color/vomo_theme_color.ts'
import { customThemeColorProvider } from './custom_theme_in_use/custom_theme_color.ts'
import {
  chosenHomeBgProvider,
  HomeBg,
  homeBgProvider,
  missingHomeBgsProvider,
  withoutMissingPicture,
} from './home_bg.ts'
import { customThemeProvider } from './selected_custom_themes.ts'
import { vomoFontConfigProvider } from './user_fonts/chosen_font.ts'
import { fontConfigProvider } from './user_fonts/font_config.ts'
import { vomoThemeModeProvider } from './vomo_theme_mode.ts'

/**
 * Serves as the result of every `matchMedia` call. `turnDark` sets `matches` before it sends the
 * event, because a listener that reads `matches` would otherwise still see the old value.
 */
const device = Object.assign(new EventTarget(), { matches: false })
const turnDark = (isDark: boolean) => {
  device.matches = isDark
  device.dispatchEvent(new Event('change'))
}

// The device object outlives each test, so one that ends in dark mode would otherwise pass it on
// to the next.
beforeEach(() => {
  device.matches = false
  vi.stubGlobal('matchMedia', () => device)
})

/**
 * Both are copies of the first built-in theme and differ only in name and id. Their `primary` is
 * the same, so tests must compare `themeId` or set another colour to tell them apart.
 */
const [snow, night] = ['snow', 'night'].map((themeId) =>
  ThemeColor.of({ ...(VomoThemes.themes[0] as ThemeColor), name: themeId, themeId }),
) as [ThemeColor, ThemeColor]
const text = ThemeColor.toJsonText

test('follows the dark mode of the device until the user chooses', async () => {
  const { container, settings } = await startInProcessCore()
  const isDark = () => container.read(activeThemeProvider).darkMode
  expect(isDark()).toBe(false)
  turnDark(true)
  expect(isDark()).toBe(true)
  container.notifier(vomoThemeModeProvider).update('light')
  expect(isDark()).toBe(false)
  // The chosen mode applies at once, but its write to the settings finishes later. The mode
  // "light" is stored as the number 1.
  await vi.waitFor(() => expect(settings.get('theme_mode')).toBe(1))
})

/**
 * Reads both providers anew on each call, so the result reflects a changed background as well as a
 * picture that has just been marked as missing.
 */
const homeBgOf = (container: ProviderContainer) =>
  withoutMissingPicture(container.read(chosenHomeBgProvider), container.read(missingHomeBgsProvider))

test('ignores invalid settings', async () => {
  // The first pair has numbers that stand for no valid choice, the second has text where numbers
  // are stored. Both must lead to the same defaults.
  for (const [theme_mode, theme_color] of [
    [3, -1],
    ['dark', '#fff'],
  ] as const) {
    const { container } = await startInProcessCore({
      settings: {
        theme_mode,
        theme_color,
        theme_config: '{"enable":true,"theme":"{}"}',
        font_preference: '[',
        homeBackgroundConfig: '',
      },
    })
    expect(container.read(vomoThemeModeProvider)).toBe('system')
    expect(container.read(vomoThemeColorProvider)).toBe(0xffff5e03)
    // The stored config is enabled, but `{}` isn't a usable theme, so being enabled isn't enough
    // to count as custom.
    expect(container.read(activeThemeProvider).isCustom).toBe(false)
    expect(container.read(fontConfigProvider)).toMatchObject({
      fontStyle: 'LXGWWenKaiLite',
      eventFontSize: 18,
    })
    expect(homeBgOf(container)).toEqual(HomeBackgroundConfig.of({}))
  }
})

test('uses the selected theme once custom themes are enabled, and follows its edits', async () => {
  const { container } = await startInProcessCore()
  const custom = container.notifier(customThemeProvider)
  const primary = () => container.read(customThemeColorProvider)?.primary
  custom.themeColor(snow)
  // Selecting a theme has no effect on the colours while custom themes are disabled. The selection
  // is kept, though, and applies as soon as they are enabled.
  expect(primary()).toBeUndefined()
  custom.enableCustomTheme(true)
  expect(primary()).toBe(snow.primary)
  custom.updateTheme({ ...snow, primary: 0xff123456 })
  expect(primary()).toBe(0xff123456)
  // An edit only takes effect if it belongs to the selected theme. Night isn't selected, so its
  // black must not replace the colour of snow.
  custom.updateTheme({ ...night, primary: 0xff000000 })
  expect(primary()).toBe(0xff123456)
  custom.deleteTheme(snow)
  // Deleting the selected theme clears the selection but leaves custom themes enabled, so there is
  // no custom colour until another theme is selected.
  expect(container.read(customThemeProvider)).toEqual(CustomThemeConfig.of({ enable: true }))
  expect(primary()).toBeUndefined()
})

test('uses the dark theme only after the next change of the theme settings', async () => {
  const config = {
    enable: true,
    name: 'snow',
    theme: text(snow),
    darkThemeName: 'night',
    darkTheme: text(night),
  }
  const { container } = await startInProcessCore({
    settings: { theme_config: CustomThemeConfig.toJsonText(CustomThemeConfig.of(config)) },
  })
  const inForce = () => container.read(customThemeColorProvider)?.themeId
  expect(inForce()).toBe('snow')
  turnDark(true)
  // Dark mode alone doesn't switch the theme, so snow remains although night is set as the dark
  // theme.
  expect(inForce()).toBe('snow')
  // This call names no theme. It changes the theme settings, and that is enough for the dark theme
  // to take over.
  container.notifier(customThemeProvider).randomCustomTheme(false)
  expect(inForce()).toBe('night')
  container.notifier(customThemeProvider).deleteTheme(night)
  // The device is still dark, but without a dark theme the light one is used again.
  expect(inForce()).toBe('snow')
})

test('uses and stores the random theme at the next start', async () => {
  const drawn = {
    random: true,
    randomTheme: text(snow),
    randomDarkTheme: 'broken',
    name: 'old',
    theme: 'old',
  }
  const { container, settings } = await startInProcessCore({
    settings: { theme_config: CustomThemeConfig.toJsonText(CustomThemeConfig.of(drawn)) },
  })
  // The random theme replaces both the name and the theme of the old selection. The unreadable
  // dark one doesn't prevent this, and stays in the config as it was.
  const now = { ...CustomThemeConfig.of(drawn), name: 'snow', theme: text(snow), randomTheme: '' }
  expect(container.read(customThemeProvider)).toEqual(now)
  await vi.waitFor(() => expect(settings.record('theme_config')).toEqual(now))
})

test("prefers the theme's background, and restricts its path to the folder of backgrounds", async () => {
  const { container } = await startInProcessCore()
  const own = HomeBackgroundConfig.of({ backgroundImage: 'homeBackground/me.jpg', diaryAlpha: 0.6 })
  container.notifier(homeBgProvider).update(own)
  expect(homeBgOf(container)).toEqual(own)
  const custom = container.notifier(customThemeProvider)
  custom.enableCustomTheme(true)
  // A local path keeps only its last part, which is put under `homeBackground`. Backslashes
  // separate parts too, so `image\diary.jpg` becomes `homeBackground/diary.jpg`. A web address
  // stays as it is.
  for (const [brought, shown] of [
    ['../../support/secrets.json', 'homeBackground/secrets.json'],
    ['image\\diary.jpg', 'homeBackground/diary.jpg'],
    ['https://example.org/a/b.jpg', 'https://example.org/a/b.jpg'],
  ] as const) {
    const homeBg = HomeBackgroundConfig.of({ backgroundImage: brought })
    custom.themeColor({ ...snow, homeBg })
    expect(homeBgOf(container).backgroundImage).toBe(shown)
  }
  // The background of the home page counts as none while its picture can't be loaded. A white title would otherwise be
  // invisible on the light page.
  const network = new EventTarget()
  // Lets the test send the "online" event itself. Without `bind`, the method would lose `network`
  // as its `this` when called as a global function.
  vi.stubGlobal('addEventListener', network.addEventListener.bind(network))
  container.notifier(missingHomeBgsProvider).add(homeBgOf(container))
  expect(HomeBg.titleTintColor(homeBgOf(container))).toBe(null)
  network.dispatchEvent(new Event('online'))
  // Once the device is online again, the picture no longer counts as missing, and the title turns
  // white again.
  expect(HomeBg.titleTintColor(homeBgOf(container))).toBe(0xffffffff)
})

test('gives a new picture a new URL, and leaves the colours to the theme without a picture', () => {
  const picture = { backgroundImage: 'homeBackground/a b.jpg', diaryAlpha: 0.6 }
  // The two configs differ only in `updateTime`, 1 and 2. As it is part of the URL, a picture
  // replaced under the same path isn't taken from the cache.
  const [first, second] = [1, 2].map((updateTime) =>
    HomeBg.fullBgPath(HomeBackgroundConfig.fromJson({ ...picture, updateTime }), 256, 512),
  )
  expect(first).toBe('/media?token=&path=homeBackground%2Fa%20b.jpg&width=256&height=512&updateTime=1')
  expect(second).not.toBe(first)
  const drawn = (config: HomeBackgroundConfig) => [
    HomeBg.statusBarStyle(config),
    HomeBg.titleTintColor(config),
    HomeBg.diaryContainerBgAlpha(config),
  ]
  expect(drawn(HomeBackgroundConfig.of(picture))).toEqual(['light', 0xffffffff, 0.6])
  // Without a picture, the stored alpha of 0.6 is ignored and the entries are opaque, with 1.
  expect(drawn(HomeBackgroundConfig.of({ diaryAlpha: 0.6 }))).toEqual([null, null, 1])
})

test("uses a theme's font only if its file exists", async () => {
  const { container, home } = await startInProcessCore()
  const custom = container.notifier(customThemeProvider)
  const size = () => container.read(fontConfigProvider).eventFontSize
  custom.enableCustomTheme(true)
  await mkdir(join(home, 'documents/font'), { recursive: true })
  await writeFile(join(home, 'documents/font/Pen.ttf'), '')
  await writeFile(join(home, 'documents/other.ttf'), '')
  // 22 is the size from the theme and 18 the default, so the size tells which font config is in
  // use. `other.ttf` exists, but outside the font folder, and therefore counts as missing.
  for (const [fontName, fontStyle, expected] of [
    ['Pen.ttf', 'Pen', 22],
    ['Gone.ttf', 'Gone', 18],
    ['../other.ttf', 'other', 18],
    ['', '', 22],
  ] as const) {
    const fontConfig = { fontName, fontStyle, eventFontSize: 22, lineHeight: 15, paragraphHeight: 6 }
    custom.themeColor({ ...snow, fontConfig })
    // The font name is the message of a failed check, so that one can see which row it was.
    await vi.waitFor(() => expect(size(), fontName).toBe(expected))
  }
})

test('adds and removes fonts without changing the selected font', async () => {
  const { container } = await startInProcessCore({
    settings: { font_preference: '{"fontStyle":"Pen","fontName":"Pen.ttf"}' },
  })
  const pen = { fontFamily: 'Pen', realFontFamily: 'Pen', name: 'Pen.ttf' }
  const fonts = container.notifier(vomoFontConfigProvider)
  fonts.addFont([pen, pen])
  // Adding doesn't filter out duplicates, and removing the font once takes away both copies.
  expect(container.read(vomoFontConfigProvider).fontList).toEqual([pen, pen])
  fonts.removeFont(pen)
  fonts.updateFont({ ...FontPreference.builtIn, fontStyle: 'Pen', fontName: 'Pen.ttf', eventFontSize: 20 })
  // The selected font stays Pen even though the list no longer contains it.
  expect(container.read(vomoFontConfigProvider)).toMatchObject({
    fontList: [],
    fontStyle: 'Pen',
    eventFontSize: 20,
  })
  const { fontList: _, ...ofTheme } = { ...FontPreference.builtIn, eventFontSize: 18.7, lineHeight: 20 }
  // The size is cut, not rounded, so 18.7 shows as 18. The line height is stored in tenths, so 20
  // shows as 2.0.
  expect(ThemeFont.fontInfo(ofTheme)).toBe('LXGWWenKaiLite\n(Size: 18 Height: 2.0)')
})
