/*
 * Lets the user adjust a style on a local draft, with a preview that follows each change. The
 * chips and the switch all go through `change`, which replaces single fields of the draft. The
 * caller learns nothing of this until the confirm button closes the sheet with the whole draft.
 * Alignments exist in two forms, as coordinates in the style and as position strings in the chips,
 * and helpers at the end convert between them.
 */
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { MediaGroupLayoutWidget } from '#app/widgets/pictures/media_group_layout_widget.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import {
  type Alignment,
  type BoxFit,
  ImageEmbedHelper,
  type QuillImageStyle,
} from '#common/pictures/image_embed_helper.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { S } from '#common/texts/s.ts'
import { ChoiceChips } from './choice_chips.tsx'
import styles from './image_embed_adjust_view.module.css'

interface Props {
  readonly media: DiaryMedia
  readonly style: QuillImageStyle
}

/** Settings for how one picture or file looks within the entry's text. Returns the new style, or null if the user cancels. */
export function ImageEmbedAdjustView({ media, style: before }: Props) {
  // The given style is only the starting value. Since edits go to a copy, the original is still
  // intact if the user cancels.
  const [style, setStyle] = useState(before)
  // Copies the draft and overwrites just the given fields, so choosing a ratio, for instance,
  // keeps the fit and the border.
  const change = (values: Partial<QuillImageStyle>) => setStyle({ ...style, ...values })
  const isImage = MediaType.isPhoto(media.mediaType)
  const { fit, ratio, alignment, showBorder } = style
  return (
    <div className={styles.sheet}>
      <p className={styles.caption}>{isImage ? S.previewLongImageHint : S.preview}</p>
      <div className={styles.preview}>
        {MediaType.isFileOrAudio(media.mediaType) ? (
          <MediaSingleView media={media} hasBorder={showBorder} />
        ) : (
          <MediaGroupLayoutWidget
            data={MediaGroupData.of({ mediaKeys: [''], mediaType: 'image' })}
            medias={[media]}
            style={ImageEmbedHelper.replaceImageStyle('', style)}
          />
        )}
      </div>
      <AppSection header={S.imageStyle}>
        {isImage && (
          <ChoiceChips
            label={S.containerRatio}
            choices={ratios()}
            value={ratio > 0 ? ratio : -1}
            onChange={(ratio) => change({ ratio })}
          />
        )}
        <ChoiceChips label={S.fitMode} choices={fits()} value={fit} onChange={(fit) => change({ fit })} />
        <ChoiceChips
          label={S.alignment}
          choices={alignments()}
          value={ImageEmbedHelper.positionOf(alignment)}
          onChange={(position) => change({ alignment: alignmentAt(position) })}
        />
        <AppSwitchListTile
          title={S.showBorder}
          value={showBorder}
          onChanged={(showBorder) => change({ showBorder })}
        />
      </AppSection>
      <div className={styles.confirm}>
        <AppButton text={S.confirm} size="large" onTap={() => NavigationHelper.pop(style)} />
        <AppSafeBottomSpace height={8} />
      </div>
    </div>
  )
}

/**
 * Each value must equal the style's ratio exactly for its chip to be marked: 1.5 marks 3:2, while
 * 1.7 marks none. The view turns every ratio that isn't above 0 into -1, which marks the original
 * ratio. This is a function so that the translated text is read on each render.
 */
const ratios = () => [
  { text: S.originalRatio, value: -1 },
  { text: '1:1', value: 1 },
  { text: '3:2', value: 3 / 2 },
  { text: '2:3', value: 2 / 3 },
  { text: '4:3', value: 4 / 3 },
  { text: '3:4', value: 3 / 4 },
  { text: '16:9', value: 16 / 9 },
  { text: '9:16', value: 9 / 16 },
  { text: '16:10', value: 16 / 10 },
  { text: '10:16', value: 10 / 16 },
]

const fits = (): { text: string; value: BoxFit }[] => [
  { text: S.fitCover, value: 'cover' },
  { text: S.fitContain, value: 'contain' },
  { text: S.fitFill, value: 'fill' },
  { text: S.fitWidth, value: 'fit-width' },
  { text: S.fitHeight, value: 'fit-height' },
]

/**
 * In x, -1 is left and 1 is right; in y, -1 is top and 1 is bottom; 0 is the center of either
 * axis. The texts are functions because this list is created once, when the module loads, while
 * the texts should be read when they are shown.
 */
const alignmentChoices: readonly (readonly [text: () => string, Alignment])[] = [
  [() => S.alignCenter, { x: 0, y: 0 }],
  [() => S.alignTopLeft, { x: -1, y: -1 }],
  [() => S.alignCenterLeft, { x: -1, y: 0 }],
  [() => S.alignBottomLeft, { x: -1, y: 1 }],
  [() => S.alignTopCenter, { x: 0, y: -1 }],
  [() => S.alignBottomCenter, { x: 0, y: 1 }],
  [() => S.alignTopRight, { x: 1, y: -1 }],
  [() => S.alignCenterRight, { x: 1, y: 0 }],
  [() => S.alignBottomRight, { x: 1, y: 1 }],
]

/**
 * Turns coordinates into strings, because the chips compare values with `===`. Two separate
 * objects with x 0 and y 0 would count as different, but their position strings are equal.
 */
const alignments = () =>
  alignmentChoices.map(([text, place]) => ({ text: text(), value: ImageEmbedHelper.positionOf(place) }))

/**
 * The way back from a chip's string to coordinates. It wraps the position in a CSS declaration,
 * lets the style parser read it, and takes only the alignment from the result. The strings of
 * `positionOf` must therefore stay readable for that parser.
 */
const alignmentAt = (position: string): Alignment =>
  ImageEmbedHelper.parseImageStyle(`object-position: ${position}`).alignment
