/*
 * Changes the look of a year's picture and the share settings from one sheet. Style, watermark and
 * balls go to the page through `onChanged`, while the switches for avatar, name, motto and app
 * info write to the share settings directly, which the header and the last line of the picture
 * watch. Which section comes first depends on the layout.
 */
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { pictureStyleChoices } from '#app/widgets/calendar/cell_style_choices.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import { S } from '#common/texts/s.ts'
import { type WatermarkType, watermarkName, watermarks, type YearLayout, type YearLook } from './year_look.ts'

interface Props {
  readonly look: YearLook
  readonly layout: YearLayout
  /** Called for each change of a setting, so that the picture behind the sheet updates at once. */
  readonly onChanged: (changes: Partial<YearLook>) => void
}

/** Sheet with settings for the picture of a year. */
export function YearCalendarSettings({ look, layout, onChanged }: Props) {
  const config = useWatch(shareConfigStateProvider)
  const state = useNotifier(shareConfigStateProvider)
  // The watermark and the switch for the balls are mirrored here, because `look` is a snapshot
  // from when the sheet was opened. Without the copies, the rows would go on showing the old
  // values. The share settings need no copy, as they are watched.
  const [watermark, setWatermark] = useState(look.watermark)
  const [hasBalls, setHasBalls] = useState(look.hasBalls)
  const chooseWatermark = async () => {
    // The choices come from the keys of `watermarks`, in the order written there: none, emojiVomo,
    // emojiMaple, emojiMixed. A new type added there appears in this list by itself, but also
    // needs a name in `watermarkName`.
    const chosen = await showChoiceSheet<WatermarkType>({
      title: S.selectWatermarkStyle,
      current: watermark,
      choices: (Object.keys(watermarks) as WatermarkType[]).map((value) => ({
        value,
        title: watermarkName(value),
      })),
      pageName: '/WatermarkPicker',
      mayStay: true,
    })
    // Without a choice, both the row and the picture keep their watermark.
    if (!chosen) return
    setWatermark(chosen)
    onChanged({ watermark: chosen })
  }
  return (
    <>
      <ScreenReaderTitle text={S.displaySettings} />
      {layout === 'balls' ? (
        <AppSection>
          <AppSwitchListTile
            title={S.yearBall}
            value={hasBalls}
            onChanged={(isOn) => {
              // Both calls are needed: the first moves the switch in this sheet, the second
              // updates the picture behind it.
              setHasBalls(isOn)
              onChanged({ hasBalls: isOn })
            }}
          />
        </AppSection>
      ) : (
        <SingleChoiceSection
          header={S.calendarStyleSection}
          choices={[
            ...pictureStyleChoices(),
            { value: 'heatmapWordCount', title: S.calendarStyleWordHeatmap },
            { value: 'heatmapDiaryCount', title: S.calendarStyleDiaryHeatmap },
          ]}
          chosen={look.style}
          onChosen={(style) => {
            // Tapping the current style does nothing and leaves the sheet open. Another style is
            // applied and closes the sheet, so the mark in this list never has to move, and
            // `style` needs no local copy.
            if (style === look.style) return
            onChanged({ style })
            NavigationHelper.pop()
          }}
        />
      )}
      <AppSection header={S.backgroundWatermark}>
        <AppListTile
          title={S.watermarkStyle}
          valueText={watermarkName(watermark)}
          onTap={() => void chooseWatermark()}
        />
      </AppSection>
      <AppSection header={S.displaySettings}>
        {(
          [
            ['showAvatar', S.showAvatar],
            ['showNickname', S.showNickname],
            ['showSlogan', S.showSign],
            ['showAppInfo', S.showAppInfo],
          ] as const
        ).map(([field, title]) => (
          <AppSwitchListTile
            key={field}
            title={title}
            value={config[field]}
            onChanged={(value) => state.change(field, value)}
          />
        ))}
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
