import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { ShareFatIcon } from '@phosphor-icons/react/ShareFat'
import { useMemo, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { HomeCommonFloating } from '#app/pages/home/home_common_floating.tsx'
import { ProviderScope, useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { dayTitle } from '#app/state/home/home_title.ts'
import { appHomeBgProvider, HomeBgEx, homeBgProvider } from '#app/theme/home_bg.ts'
import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import { errorWords } from '#common/errors/error_words.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { fontTestDiary } from '#common/records/entries/sample_diaries.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './home_background_page.module.css'
import { HomeBackgroundPanel } from './home_background_panel.tsx'

interface Props {
  /** Left out, it is the background of the diary itself. */
  readonly ofTheme?: { readonly homeBg: HomeBackgroundConfig | null } | undefined
}

/** Lets people choose a picture for the home page, and see how everything stands out from it. */
export function HomeBackgroundPage({ ofTheme }: Props) {
  const container = useContainer()
  const [config, setConfig] = useState(() => ofTheme?.homeBg ?? container.read(homeBgProvider))
  const [isPanelShown, showPanel] = useState(true)

  const save = async () => {
    try {
      const saved = await withOwnPicture(config)
      if (!ofTheme) container.notifier(homeBgProvider).update(saved)
      NavigationHelper.pop(saved)
    } catch (error) {
      ToastHelper.showToast(S.saveFailed(errorWords(error)))
    }
  }
  return (
    <ProviderScope overrides={[appHomeBgProvider.overrideWith(config)]}>
      <div className={styles.page}>
        <HomeBackground />
        <button
          type="button"
          className={styles.free}
          aria-label={S.tapBlankAreaToggleDebug}
          onClick={() => showPanel(!isPanelShown)}
        />
        <BarPreview />
        <CardPreview />
        <div className={styles.panel} inert={!isPanelShown}>
          <HomeBackgroundPanel
            config={config}
            isOfTheme={ofTheme !== undefined}
            onChanged={(changes) => setConfig((known) => ({ ...known, ...changes }))}
            onConfirm={() => void save()}
          />
        </div>
        <div inert>
          <HomeCommonFloating />
        </div>
      </div>
    </ProviderScope>
  )
}

/** What was picked just now becomes a file of the diary. */
async function withOwnPicture(config: HomeBackgroundConfig): Promise<HomeBackgroundConfig> {
  const { backgroundImage: picture } = config
  const backgroundImage = picture && (await core.media.saveHomeBackground(picture))
  const isNew = backgroundImage !== picture || isWebLink(picture)
  return isNew ? { ...config, backgroundImage, updateTime: now() } : config
}

function BarPreview() {
  const background = useWatch(appHomeBgProvider)
  const tint = HomeBgEx.titleTintColor(background)
  const statusBar = HomeBgEx.statusBarStyle(background)
  return (
    <div className={styles.bar} style={{ color: tint === null ? undefined : ColorExt.toCss(tint) }}>
      <VomoAppBar
        darkStatusBar={statusBar === null ? undefined : statusBar === 'dark'}
        title={
          <span className={styles.title}>
            {dayTitle(TimeHelper.getUtcDate())}
            <CaretDownIcon size={16} />
          </span>
        }
        actions={
          <span className={styles.signs}>
            <MagnifyingGlassIcon size={22} />
            <ShareFatIcon size={22} />
          </span>
        }
      />
    </div>
  )
}

function CardPreview() {
  const sample = useMemo(
    () => fontTestDiary(JSON.stringify([{ insert: `${S.tapBlankAreaToggleDebug}\n` }])),
    [],
  )
  return (
    <div className={styles.card} inert>
      <DiaryCardCell diary={sample} cardType="card" diariesType="other" />
    </div>
  )
}
