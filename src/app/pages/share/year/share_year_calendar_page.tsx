/*
 * Lets the user set up a picture of a year and export it. `look` holds the choices for the
 * picture, and the year picker, the tag picker and the settings sheet all change it through
 * `change`. The tabs show one page for each layout from the same `look` and `days`. On export, the
 * mood balls are taken straight from their page, while a calendar is first rendered again by
 * `Poster`, which exists only as long as `poster` is set.
 */
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { FunnelSimpleIcon } from '@phosphor-icons/react/FunnelSimple'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { type ImageExport, SaveOrShareButtons } from '#app/device/save_or_share_buttons.tsx'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { sharedCalendarDaysProvider } from '#app/state/share/calendar_picture_days.ts'
import { useWatchKeepingPrevious } from '#app/state/use_watch_keeping_previous.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SegmentedControl } from '#app/widgets/buttons/segmented_control.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { MinPixelRatio } from '#app/widgets/pictures/use_pixel_size.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import styles from './share_year_calendar_page.module.css'
import { YearCalendarSettings } from './year_calendar_settings.tsx'
import { defaultYear, sharedDaysOf, type YearLook, yearLayouts } from './year_look.ts'
import { YearCalendarPage } from './year_picture.tsx'

/** Width in points of the shared picture for each layout. If undefined, the picture is as wide as the page. */
const posterWidths = { '3×4': 1284, '4×3': 1712, '12×31': undefined, balls: undefined }

/**
 * One pending export. While the page holds such an object in its state, `Poster` is mounted;
 * clearing it removes the large picture again.
 */
interface PosterExport {
  readonly exportImage: ImageExport
  /** Called when `exportImage` has started. From then on `exportImage` itself shows a loading indicator. */
  readonly onStart: () => void
  /**
   * Called when the export has settled, whether it succeeded or failed.
   */
  readonly onDone: () => void
}

/** Page that shares the calendar or the mood balls of a year as a picture. */
export function ShareYearCalendarPage() {
  const container = useContainer()
  // The preference for mood balls is read once, as a starting value. Switching the balls on or off
  // for this picture changes `look` and leaves the preference alone.
  const [look, setLook] = useState<YearLook>(() => ({
    year: defaultYear(),
    tags: [],
    style: 'imageOrMood',
    watermark: 'emojiMixed',
    hasBalls: container.read(diaryConfigStateProvider).ballConfig.showBall,
  }))
  // Merges into the latest state, not into the `look` of this render. The settings sheet keeps the
  // function it got when it was opened, and would otherwise undo changes made since then.
  const change = (changes: Partial<YearLook>) => setLook((now) => ({ ...now, ...changes }))
  const { year, tags } = look
  const [tab, setTab] = useState(0)
  // `tab` is an index into `yearLayouts`, so 1 stands for '4×3'. The fallback covers an index
  // outside of the list.
  const layout = yearLayouts[tab] ?? yearLayouts[0]
  // The query takes only the year and the tags from `look`. A new style or watermark changes how
  // the days are drawn, not which days are asked for.
  const days = useWatchKeepingPrevious(sharedCalendarDaysProvider(sharedDaysOf(look)))
  const balls = useRef<HTMLDivElement>(null)
  const [poster, setPoster] = useState<PosterExport>()
  /**
   * Saves or shares the picture of the year. The large version is rendered only for that time, behind a loading overlay,
   * because a year has many elements.
   */
  const send = (exportImage: ImageExport) => {
    // The picture of the mood balls is taken from the visible page, so that the balls keep their positions.
    if (layout === 'balls') return void (balls.current && exportImage(balls.current))
    // The pause gives the overlay time to appear before rendering the large picture keeps the main
    // thread busy.
    void withLoadingCover('', async () => {
      await sleep(50)
      // Resolves as soon as `Poster` has started the export, not when the export is done. This
      // overlay thus covers the rendering only, and `onDone` removes the poster later.
      await new Promise<void>((resolve) =>
        setPoster({ exportImage, onStart: resolve, onDone: () => setPoster(undefined) }),
      )
    })
  }

  const chooseYear = async () => {
    const chosen = await NavigationHelper.selectYear(year)
    // Without a chosen year, the current one stays.
    if (chosen) change({ year: chosen })
  }
  const chooseTags = async () => {
    const chosen = await NavigationHelper.selectTag(tags.map(({ id }) => id))
    // An empty array counts as true, so removing all tags does take effect and the picture shows
    // all entries again. Only a missing result leaves the tags unchanged.
    if (chosen) change({ tags: chosen })
  }
  // The sheet gets `look` and `layout` as they are at this moment. Its props don't follow later
  // changes, which is why it keeps its own copy of some values.
  const openSettings = () =>
    void NavigationHelper.showBottomDialog(
      <YearCalendarSettings look={look} layout={layout} onChanged={change} />,
      {
        pageName: '/YearCalendarSettings',
        halfScreen: true,
        showDragHandle: true,
      },
    )
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          title={
            <button type="button" className={styles.title} onClick={() => void chooseYear()}>
              {S.yearReportTitle(year)}
              <CaretDownIcon size={16} weight="bold" />
            </button>
          }
          actions={
            <span className={styles.actions}>
              <IconButton label={S.tags} onTap={() => void chooseTags()}>
                <FunnelSimpleIcon size={22} color={tags.length > 0 ? 'var(--accent)' : 'currentColor'} />
              </IconButton>
              <IconButton label={S.displaySettings} onTap={openSettings}>
                <GearSixIcon size={22} />
              </IconButton>
              <SaveOrShareButtons onChosen={send} />
            </span>
          }
        />
      }
    >
      <TabPages
        pages={yearLayouts.map((each) => (
          <MinPixelRatio key={each} value={each === 'balls' ? 3 : 1}>
            <YearCalendarPage
              ref={each === 'balls' ? balls : undefined}
              layout={each}
              look={look}
              days={days}
            />
          </MinPixelRatio>
        ))}
        selected={tab}
        onSelect={setTab}
      />
      <footer className={styles.bottom}>
        <SegmentedControl
          label={S.yearReportTitle(year)}
          look="raised"
          segments={yearLayouts.map((value) => ({ text: value === 'balls' ? S.yearBall : value, value }))}
          value={layout}
          onChange={(chosen) => setTab(yearLayouts.indexOf(chosen))}
        />
        <AppSafeBottomSpace height={12} />
      </footer>
      {poster && (
        <Poster width={posterWidths[layout]} {...poster}>
          <YearCalendarPage layout={layout} look={look} days={days} isPoster={layout !== '12×31'} />
        </Poster>
      )}
    </PageScaffold>
  )
}

interface PosterProps extends PosterExport {
  /**
   * If undefined, the picture takes the full width of its container.
   */
  readonly width: number | undefined
  readonly children: ReactNode
}

/** Renders the large picture of a year outside of the screen, and exports it. */
function Poster({ width, exportImage, onStart, onDone, children }: PosterProps) {
  const picture = useRef<HTMLDivElement>(null)
  // The effect runs after the picture is in the DOM, so the ref is set by then. The export has to
  // begin before `onStart`, because `onStart` ends the first loading overlay. The callbacks come
  // from one object in the page's state and keep their identity, so another render of the page
  // doesn't export twice.
  useEffect(() => {
    if (picture.current) void exportImage(picture.current).finally(onDone)
    onStart()
  }, [exportImage, onStart, onDone])
  // This is a second copy of the page, including the button in its header. `inert` keeps it out of
  // the focus order and away from screen readers.
  return (
    <div className={styles.offscreen} inert>
      <MinPixelRatio value={3}>
        <div ref={picture} style={{ width: width ?? '100%' }}>
          {children}
        </div>
      </MinPixelRatio>
    </div>
  )
}
