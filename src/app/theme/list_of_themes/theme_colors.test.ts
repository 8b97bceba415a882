/*
 * Tests the list of themes and the setting for the selected themes against a core that is started
 * inside the test. Changes go through the notifier, which shows them at once and then writes them.
 * Reading the list again after a refresh therefore tells whether they were also stored. Each test
 * opens its own container, and the names of the built-in themes are the starting point to which
 * results are compared.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { toast } from '#app/layers/toast_helper.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { AppDb } from '#core/db/app_db.ts'
import { VomoThemes } from '#core/db/seed/built_in_themes.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { themeColorsProvider } from './theme_colors.ts'

async function openThemes() {
  const { container, locator } = await startInProcessCore()
  // The provider is disposed automatically when unused, so this empty listener keeps the list
  // alive during the test. `build` returns an empty list, which is why `refresh` must be awaited
  // before the themes are read.
  container.listen(themeColorsProvider, () => {})
  const themes = container.notifier(themeColorsProvider)
  await themes.refresh()
  const names = () => container.read(themeColorsProvider).map(({ name }) => name)
  return { container, locator, themes, names }
}

const themeNames = VomoThemes.themes.map(({ name }) => name)

test('adds themes at the end, edits them in place, and deletes them', async () => {
  const { container, themes, names } = await openThemes()
  expect(names()).toEqual(themeNames)

  const third = container.read(themeColorsProvider)[2] as ThemeColor
  themes.addTheme({ ...third, name: 'Mine' })
  // A new theme gets the highest position in the list plus one, here 9 + 1. It is visible without
  // awaiting `addTheme`, because the loaded list isn't empty and needs no refresh first.
  expect(container.read(themeColorsProvider).at(-1)).toMatchObject({ name: 'Mine', position: 10 })
  expect(container.read(themeColorsProvider).at(-1)?.themeId).toMatch(/^[0-9a-f]{32}$/)
  themes.updateTheme({ ...third, name: 'Edited' })
  themes.delete(container.read(themeColorsProvider)[0] as ThemeColor)

  // The edit replaces index 2 before `slice` drops the deleted first theme, so 'Edited' ends up at
  // index 1.
  const expected = [...themeNames.with(2, 'Edited').slice(1), 'Mine']
  expect(names()).toEqual(expected)
  await themes.refresh()
  expect(names()).toEqual(expected)
  themes.addTheme({ ...third, name: 'Last' })
  await themes.refresh()
  expect(names()).toEqual([...expected, 'Last'])
})

test("reverts a theme that can't be saved, and says so", async () => {
  const { container, locator, themes, names } = await openThemes()
  const [first] = container.read(themeColorsProvider) as [ThemeColor]
  // SQLite now rejects writes on this connection but still answers reads, so only saving fails.
  locator.get(AppDb).run('PRAGMA query_only = ON')
  themes.addTheme({ ...first, name: 'Mine' })
  expect(names()).toContain('Mine')
  await vi.waitFor(() => expect(names()).toEqual(themeNames))
  expect(toast.value.text).toMatch(/^Save failed/)
})

test('updates the theme in use after an edit, and stops using it when it is deleted', async () => {
  const { container, themes } = await openThemes()
  const [theme] = container.read(themeColorsProvider) as [ThemeColor]
  container.notifier(customThemeProvider).themeColor(theme)
  const edited = { ...theme, primary: 0xff123456 }
  themes.updateTheme(edited)
  expect(container.read(customThemeProvider).darkTheme).toBe(ThemeColor.toJsonText(edited))
  themes.delete(edited)
  expect(container.read(customThemeProvider)).toMatchObject({ name: '', theme: '', darkTheme: '' })
})

test('picks random light and dark themes for the next start, if there are any', async () => {
  // Only `setTimeout` is faked, so that the wait of 5000 ms before a pick can be skipped while
  // everything else runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { container } = await openThemes()
  const custom = container.notifier(customThemeProvider)
  const draw = async () => {
    const drawn = custom.refreshRandomTheme()
    vi.advanceTimersByTime(5000)
    await drawn
    return container.read(customThemeProvider)
  }
  custom.randomCustomTheme(true)
  // Nothing is picked while custom themes are disabled, even if random themes are switched on.
  expect(await draw()).toMatchObject({ randomTheme: '' })
  custom.enableCustomTheme(true)
  const { randomTheme, randomDarkTheme, theme } = await draw()
  expect(themeNames).toContain(ThemeColor.fromString(randomTheme).name)
  // A pick is only stored for the next start, so `theme` stays empty. The dark pick stays empty
  // because no dark theme is found.
  expect([randomDarkTheme, theme]).toEqual(['', ''])
})
