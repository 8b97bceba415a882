/*
 * Edits a font preference without keeping any state of its own. The font sheet and the three
 * sliders all report a full copy of `font` with their own fields replaced. The caller must store
 * that copy and pass it back as `font`, or the sliders and texts stay at the old values.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { FontInfo, type FontPreference, fontLimits } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import { FontSelectorDialog } from './font_selector_dialog.tsx'
import styles from './fonts.module.css'

/**
 * `onChanged` gets the complete preference and not just the changed fields, so a caller can store
 * it as it is.
 */
interface Props {
  readonly font: FontPreference
  readonly onChanged: (font: FontPreference) => void
}

/** Settings for the font, the text size and the spacing. */
export function FontSettings({ font, onChanged }: Props) {
  const { fontName, fontStyle, eventFontSize, lineHeight, paragraphHeight } = font
  const choose = async () => {
    const chosen = await NavigationHelper.showBottomDialog<FontInfo>(
      <FontSelectorDialog chosen={fontStyle} />,
      {
        showDragHandle: true,
        surfaceColor: true,
      },
    )
    // Name and family change together: the row's text comes from `fontName`, while the sheet marks
    // the chosen font by `fontStyle`. Closing the sheet without a choice changes nothing.
    if (chosen) onChanged({ ...font, fontName: chosen.name, fontStyle: chosen.fontFamily })
  }
  return (
    <AppSection>
      <AppListTile title={S.fontStyle} valueText={FontInfo.title(fontName)} onTap={choose} />
      <div className={styles.sliders}>
        <FontSlider
          title={S.fontSize}
          value={eventFontSize}
          shown={String(Math.round(eventFontSize))}
          range={fontLimits.eventFontSize}
          onChanged={(value) => onChanged({ ...font, eventFontSize: value })}
        />
        <FontSlider
          title={S.lineHeight}
          value={lineHeight}
          shown={(lineHeight / 10).toFixed(1)}
          range={fontLimits.lineHeight}
          onChanged={(value) => onChanged({ ...font, lineHeight: value })}
        />
        <FontSlider
          title={S.paragraphHeight}
          value={paragraphHeight}
          shown={String(Math.round(paragraphHeight))}
          range={fontLimits.paragraphHeight}
          onChanged={(value) => onChanged({ ...font, paragraphHeight: value })}
        />
      </div>
    </AppSection>
  )
}

/**
 * `shown` is separate from `value` because the two can differ. A line height of 15 is shown as
 * "1.5", and a font size of 16.4 as "16", while the preference keeps 16.4.
 */
interface SliderProps {
  readonly title: string
  readonly value: number
  readonly shown: string
  readonly range: readonly [min: number, max: number]
  readonly onChanged: (value: number) => void
}

/**
 * Knows nothing about the font: it passes on the slider's number, and the caller decides which
 * field it belongs to.
 */
function FontSlider({ title, value, shown, range: [min, max], onChanged }: SliderProps) {
  return (
    <div className={styles.slider}>
      {title}
      <AppSlider label={title} min={min} max={max} value={value} onChanged={onChanged} />
      <output className={styles.shown}>{shown}</output>
    </div>
  )
}
