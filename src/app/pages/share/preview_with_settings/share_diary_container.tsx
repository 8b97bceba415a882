/*
 * Wraps a preview of entries in a page where it can be adjusted and exported. Settings take two
 * paths: card style and font live in local state and reach the preview through the `children`
 * function, while content and colours go to the share config. The bottom bar opens a dialog for
 * each setting and reports card style and font back through onChanged. Exporting uses the element
 * inside the screenshot container, so the app bar and bottom bar aren't part of the picture.
 */
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { TextAaIcon } from '@phosphor-icons/react/TextAa'
import { type ReactNode, useRef, useState } from 'react'
import { type ImageExport, SaveOrShareButtons } from '#app/device/save_or_share_buttons.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ShareColorPreferencePage } from '#app/pages/share/background/share_color_preference_page.tsx'
import { CardOpacitySlider } from '#app/pages/share/card_opacity_slider.tsx'
import { SharePreferencePage } from '#app/pages/share/shown_details/share_preference_page.tsx'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCardProvider } from '#app/state/preferences/general_preferences.ts'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { fontConfigProvider } from '#app/theme/user_fonts/font_config.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { ScrollableScreenshotContainer } from '#app/widgets/shared_picture/scrollable_screenshot_container.tsx'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { ShareConfig } from '#common/records/preferences/share_config.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import styles from './share_diary_container.module.css'

/** Card style and font of one shared picture. The next shared picture begins with the app's own settings again. */
export interface CardStyleAndFont {
  readonly cardType: DiaryCardType
  readonly font: FontPreference
}

/** Page layout with a preview of entries as a picture, settings for that picture, and buttons to share or save it. */
export function ShareDiaryContainer({
  children,
}: {
  /**
   * Called with the current look on each render, so the caller must build the preview from this
   * argument for a new card style or font to show.
   */
  readonly children: (look: CardStyleAndFont) => ReactNode
}) {
  const container = useContainer()
  const picture = useRef<HTMLDivElement>(null)
  // The initializer runs once and reads the app's settings without watching them. A later change
  // to those settings therefore doesn't replace what the user chose here.
  const [look, setLook] = useState<CardStyleAndFont>(() => ({
    cardType: container.read(diaryCardProvider),
    font: container.read(fontConfigProvider),
  }))
  // Does nothing while the preview isn't mounted, because the ref is still null.
  const send = (exportImage: ImageExport) => void (picture.current && exportImage(picture.current))
  return (
    <PageScaffold
      scrollsItself
      appBar={<VomoAppBar title={S.share} actions={<SaveOrShareButtons onChosen={send} />} />}
    >
      <div className={styles.window}>
        <ScrollableScreenshotContainer ref={picture}>{children(look)}</ScrollableScreenshotContainer>
      </div>
      <ShareBottom look={look} onChanged={(changes) => setLook((now) => ({ ...now, ...changes }))} />
    </PageScaffold>
  )
}

interface BottomProps {
  readonly look: CardStyleAndFont
  /**
   * Takes just the changed fields. The container merges them into its latest state, so a dialog
   * that was opened earlier can't undo a change to the other field.
   */
  readonly onChanged: (changes: Partial<CardStyleAndFont>) => void
}

function ShareBottom({ look: { cardType, font }, onChanged }: BottomProps) {
  const container = useContainer()
  // The slider below depends on this because GradientBackground sets the card opacity just for a
  // gradient; on a plain background, moving it would change nothing.
  const hasGradient = useWatch(shareConfigStateProvider, ({ useGradient }) => useGradient)
  const config = useNotifier(shareConfigStateProvider)
  // The dialog starts from this picture's card style, not the app's. Closing it without a choice
  // gives no value, and the look stays as it is; chooseFont works the same way.
  const chooseCards = async () => {
    const chosen = await NavigationHelper.goCustomDiaryCardTypeDialog(cardType)
    if (chosen) onChanged({ cardType: chosen })
  }
  const chooseFont = async () => {
    const chosen = await NavigationHelper.goSelectFontInfo(font)
    if (chosen) onChanged({ font: chosen })
  }
  const chooseContent = async () => {
    // The sheet gets the config as it is at the moment of opening, read without watching. It hands
    // back a whole ShareConfig, which is stored only once the sheet has closed with a result.
    const chosen = await NavigationHelper.showBottomDialog<ShareConfig>(
      <SharePreferencePage config={container.read(shareConfigStateProvider)} />,
      { pageName: '/SharePreferencePage', showDragHandle: true },
    )
    if (chosen) config.updateConfig(chosen)
  }
  // No result is awaited, because the sheet writes its changes to the share config itself. The
  // transparent barrier leaves the preview undimmed, so that colours can be judged while they
  // change.
  const chooseColor = () =>
    void NavigationHelper.showBottomDialog(<ShareColorPreferencePage />, {
      pageName: '/ShareColorPreferencePage',
      showDragHandle: true,
      barrierColor: 'transparent',
    })
  return (
    <footer className={styles.bottom}>
      {hasGradient && <CardOpacitySlider />}
      <div className={styles.buttons}>
        <IconButton label={S.cardStyle} onTap={() => void chooseCards()}>
          <CalvorinView size={24} />
        </IconButton>
        <IconButton label={S.font} onTap={() => void chooseFont()}>
          <TextAaIcon size={26} />
        </IconButton>
        <IconButton label={S.gradientSettings} onTap={chooseColor}>
          <PaletteIcon size={26} />
        </IconButton>
        <IconButton label={S.shareConfig} onTap={() => void chooseContent()}>
          <GearSixIcon size={26} />
        </IconButton>
      </div>
      <AppSafeBottomSpace height={0} />
    </footer>
  )
}
