import { useEffect, useRef, useState } from 'react'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier } from '#app/providers/provider_scope.tsx'
import { newDiaryDefaults } from '#app/state/home/new_diary_defaults.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/secondary_config_state.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { customThemeProvider } from '#app/theme/custom_theme.ts'
import { themeColorsProvider } from '#app/theme/theme_colors.ts'
import { BarButton } from '#app/widgets/buttons/bar_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { starterThemes } from '#common/records/themes/starter_themes.ts'
import { onboardingSeenKey } from '#common/settings/onboarding_seen.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import { BottomBar } from './bottom_bar.tsx'
import { type CalendarChoice, CalendarStep } from './calendar_step.tsx'
import { FeatureStep } from './feature_step.tsx'
import styles from './onboarding_page.module.css'
import { type StarterTag, TagStep } from './tag_step.tsx'
import { ThemeStep } from './theme_step.tsx'

/** Whoever looks through the themes wears the last one. */
const untilWorn = 180

/**
 * Four steps from a new diary to its first entry. Each can be left out, and so can all of them. What is chosen for the calendar
 * and the colours shows at once; the tags are made at the end.
 */
export function OnboardingPage() {
  const { layer } = useLayer()
  const container = useContainer()
  const calendar = useNotifier(secondaryConfigStateProvider)
  const themes = useNotifier(themeColorsProvider)
  const custom = useNotifier(customThemeProvider)
  const tagList = useNotifier(tagListProvider)
  const [step, setStep] = useState(0)
  const [cells, setCells] = useState<CalendarChoice>('mood')
  const [theme, setTheme] = useState('morning')
  const [tags, setTags] = useState<readonly StarterTag[]>([
    'starterTagScattered',
    'starterTagHealed',
    'starterTagLuck',
    'starterTagIdea',
  ])
  const [isCompleting, setIsCompleting] = useState(false)
  const choices = useRef(0)
  useEffect(() => () => void choices.current++, [])

  const showCalendar = (cells: CalendarChoice) => {
    setCells(cells)
    calendar.calendarStyle('calendar')
    calendar.calendarCellStyle(cells)
    calendar.change('showDateWhenHasImageOrMood', true)
  }

  /** Puts the starter themes that are missing among the person's own, and puts the chosen one on. */
  const wear = async (chosen: string) => {
    await themes.refresh()
    for (const { id, theme } of starterThemes()) {
      const themeId = `onboarding_${id}`
      const isSame = (own: { themeId: string; name: string }) =>
        own.themeId === themeId || own.name === theme.name
      const own = container.read(themeColorsProvider).find(isSame)
      if (id === chosen) custom.wear(own ?? { ...theme, themeId })
      if (!own) await themes.addMarketTheme({ ...theme, themeId })
    }
  }
  const tryOn = async (id: string) => {
    setTheme(id)
    const choice = ++choices.current
    await sleep(untilWorn)
    if (choice === choices.current) await wear(id)
  }

  const end = () => {
    void KVHelper.put(onboardingSeenKey, true)
    layers.close(layer)
  }
  const complete = async () => {
    setIsCompleting(true)
    choices.current++
    const isDone = await saveOrToast(async () => {
      showCalendar(cells)
      await wear(theme)
      await tagList.addMissing(tags.map((tag) => S[tag]))
    })
    setIsCompleting(false)
    // The person may have left meanwhile.
    if (!isDone || layer.isClosed) return
    end()
    void NavigationHelper.editDiary(newDiaryDefaults(container))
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
              <BarButton text={S.onboardingLater} isIdle={isCompleting} onTap={end} />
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
            <CalendarStep key="calendar" chosen={cells} onChosen={showCalendar} />,
            <ThemeStep key="theme" chosen={theme} onChosen={(id) => void tryOn(id)} />,
            <TagStep
              key="tags"
              chosen={tags}
              onToggled={(tag) =>
                setTags(tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag])
              }
            />,
            <FeatureStep key="features" />,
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
