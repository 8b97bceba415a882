import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { ShareFatIcon } from '@phosphor-icons/react/ShareFat'
import { useMemo, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { homeBgProvider, PreviewedHomeBg } from '#app/theme/home_bg.ts'
import { HomeCommonFloating } from '#app/widgets/page/floating_buttons/home_common_floating.tsx'
import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { HomeTopBarPreview } from '#app/widgets/page/home_top_bar_preview.tsx'
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { previewEntry } from '#common/records/entries/settings_preview_entries.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import styles from './home_background_page.module.css'
import { HomeBackgroundSettings } from './home_background_settings.tsx'

interface Props {
  /** The theme whose background is edited. Without it, the user edits the app's own background. */
  readonly ofTheme?: { readonly homeBg: HomeBackgroundConfig | null } | undefined
}

/** Page with the settings for the home page's background, and a live preview. */
export function HomeBackgroundPage({ ofTheme }: Props) {
  const { layer } = useLayer()
  const container = useContainer()
  const [config, setConfig] = useState(() => ofTheme?.homeBg ?? container.read(homeBgProvider))
  const [isPanelShown, showPanel] = useState(true)

  const save = () =>
    saveOrToast(async () => {
      const saved = await withStoredPicture(config)
      if (!ofTheme) container.notifier(homeBgProvider).update(saved)
      layers.close(layer, saved)
    })
  return (
    <PreviewedHomeBg value={config}>
      <div className={styles.page}>
        <HomeBackground />
        <button
          type="button"
          className={styles.tapArea}
          aria-label={S.tapBlankAreaToggleDebug}
          onClick={() => showPanel(!isPanelShown)}
        />
        <div className={styles.bar}>
          <HomeTopBarPreview
            icons={
              <>
                <MagnifyingGlassIcon size={22} />
                <ShareFatIcon size={22} />
              </>
            }
          />
        </div>
        <CardPreview />
        <div className={styles.panel} inert={!isPanelShown}>
          <HomeBackgroundSettings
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
    </PreviewedHomeBg>
  )
}

/** Copies a newly picked background picture into the diary's folder. */
async function withStoredPicture(config: HomeBackgroundConfig): Promise<HomeBackgroundConfig> {
  const { backgroundImage: picture } = config
  const backgroundImage = picture && (await core.media.saveHomeBackground(picture))
  const isNew = backgroundImage !== picture || isWebLink(picture)
  return isNew ? { ...config, backgroundImage, updateTime: now() } : config
}

function CardPreview() {
  const sample = useMemo(() => previewEntry(bodyFromPlainText(S.tapBlankAreaToggleDebug)), [])
  return (
    <div className={styles.card} inert>
      <DiaryCardCell diary={sample} cardType="card" diariesType="other" />
    </div>
  )
}
