/*
 * Leads through the onboarding and holds the choices of all its steps. Calendar and theme are
 * applied as soon as they are picked, and `complete` applies them once more before it creates the
 * tags. Both ways out go through `finish`: the button for later calls it directly, while the last
 * step reaches it only after saving has succeeded, and then opens the editor. `latestChoice` is
 * shared by the theme previews, `complete` and the unmount effect, so that an outdated preview can
 * tell that it no longer counts.
 */
import { useEffect, useRef, useState } from 'react'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier } from '#app/providers/provider_scope.tsx'
import { newDiaryDateAndTag } from '#app/state/home/new_diary_date_and_tag.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { AppBarTextButton } from '#app/widgets/buttons/app_bar_text_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { starterThemes } from '#common/records/themes/starter_themes.ts'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import { BottomBar } from './bottom_bar.tsx'
import { CalendarStyleStep, type StarterCalendarStyle } from './calendar_style_step.tsx'
import { FeatureListStep } from './feature_list_step.tsx'
import styles from './onboarding_page.module.css'
import { type StarterTag, TagStep } from './tag_step.tsx'
import { ThemeStep } from './theme_step.tsx'

/** Delay in ms before a tapped theme is applied. If the user taps several themes in a row, only the last one is applied. */
const applyDelay = 180

/**
 * Onboarding in four steps, from a new diary to its first entry. The user can skip each step, or all of them. The chosen
 * calendar and theme apply at once, while the chosen tags are created at the end.
 */
export function OnboardingPage() {
  const { layer } = useLayer()
  const container = useContainer()
  const calendar = useNotifier(secondaryConfigStateProvider)
  const themes = useNotifier(themeColorsProvider)
  const custom = useNotifier(customThemeProvider)
  const tagList = useNotifier(tagListProvider)
  // Index of the current page, from 0 to 3. `next` and BottomBar both treat 3 as the last step, so
  // they have to change along with the list of pages.
  const [step, setStep] = useState(0)
  // The initial values here and below count as choices. A user who only taps the next button gets
  // the mood calendar, the 'morning' theme and the four tags.
  const [cells, setCells] = useState<StarterCalendarStyle>('mood')
  const [theme, setTheme] = useState('morning')
  const [tags, setTags] = useState<readonly StarterTag[]>([
    'starterTagScattered',
    'starterTagHealed',
    'starterTagLuck',
    'starterTagIdea',
  ])
  const [isCompleting, setIsCompleting] = useState(false)
  // Number of the newest theme choice. It is a ref because a waiting preview has to see the
  // present number, not the one from the render in which it started.
  const latestChoice = useRef(0)
  // Leaving the page raises the number, so a preview that is still waiting applies nothing.
  useEffect(() => () => void latestChoice.current++, [])

  const applyCalendar = (cells: StarterCalendarStyle) => {
    setCells(cells)
    calendar.calendarStyle('calendar')
    calendar.calendarCellStyle(cells)
    calendar.change('showDateWhenHasImageOrMood', true)
  }

  /** Adds missing starter themes to the user's own themes, and applies the chosen one. */
  const applyTheme = async (chosen: string) => {
    // Comes first, so that the search below works on the refreshed list.
    await themes.refresh()
    for (const { id, theme } of starterThemes()) {
      const themeId = `onboarding_${id}`
      // A match by name counts as well, so a theme that the user already has under another id
      // isn't added a second time.
      const isSameTheme = (own: { themeId: string; name: string }) =>
        own.themeId === themeId || own.name === theme.name
      // Read again in each pass, so that the search sees themes added in earlier passes.
      const own = container.read(themeColorsProvider).find(isSameTheme)
      // The user's own copy takes precedence over the starter theme. A missing theme is enabled
      // before it is added, so the switch doesn't wait for `addMarketTheme`.
      if (id === chosen) custom.enableTheme(own ?? { ...theme, themeId })
      if (!own) await themes.addMarketTheme({ ...theme, themeId })
    }
  }
  const previewTheme = async (id: string) => {
    // The selection moves at once, and only applying the theme is delayed.
    setTheme(id)
    const choice = ++latestChoice.current
    await sleep(applyDelay)
    // Taps at 0 and 100 ms get the numbers 1 and 2. At 180 ms the first one finds 2 and gives up,
    // and at 280 ms the second one is applied.
    if (choice === latestChoice.current) await applyTheme(id)
  }

  // Skipping also marks the onboarding as seen. The write isn't awaited, so the page closes
  // without delay.
  const finish = () => {
    void KVHelper.put(onboardingSeenKey, true)
    layers.close(layer)
  }
  const complete = async () => {
    setIsCompleting(true)
    // Cancels a preview that is still waiting, since the chosen theme is applied below anyway.
    latestChoice.current++
    const isDone = await saveOrToast(async () => {
      applyCalendar(cells)
      await applyTheme(theme)
      await tagList.addMissing(tags.map((tag) => S[tag]))
    })
    // Reset before the result is checked, so that after a failure the buttons work again and the
    // user can retry.
    setIsCompleting(false)
    // The user may have left the onboarding while the choices were being saved. Then the editor for the first entry doesn't
    // open.
    if (!isDone || layer.isClosed) return
    finish()
    void NavigationHelper.openEditor(newDiaryDateAndTag(container))
  }
  const next = () => void (step < 3 ? setStep(step + 1) : complete())

  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          leading={<span />}
          title={S.onboardingTitle}
          actions={
            <span className={styles.later}>
              <AppBarTextButton text={S.onboardingLater} isDisabled={isCompleting} onTap={finish} />
            </span>
          }
        />
      }
    >
      <div className={styles.steps}>
        <TabPages
          selected={step}
          onSelect={setStep}
          pages={[
            <CalendarStyleStep key="calendar" chosen={cells} onChosen={applyCalendar} />,
            <ThemeStep key="theme" chosen={theme} onChosen={(id) => void previewTheme(id)} />,
            <TagStep
              key="tags"
              chosen={tags}
              onToggled={(tag) =>
                setTags(tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag])
              }
            />,
            <FeatureListStep key="features" />,
          ]}
        />
        <BottomBar
          step={step}
          isCompleting={isCompleting}
          onPrevious={() => setStep(step - 1)}
          onNext={next}
        />
      </div>
    </PageScaffold>
  )
}
