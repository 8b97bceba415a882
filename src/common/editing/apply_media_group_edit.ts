import {
  defaultImageStyle,
  ImageEmbedHelper,
  type QuillImageStyle,
} from '#common/pictures/image_embed_helper.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'

/** Maximum number of items in a group. */
export const maxMediaGroupSize = 9

interface GroupItem {
  readonly key: string
  readonly media: DiaryMedia
}

/** A media group as the text of an entry contains it. */
export interface StoredMediaGroup {
  readonly data: MediaGroupData
  /** Style of the item if the group has only one, as CSS text. Several items have their own styles in `mediaStyles`. */
  readonly style: string
}

/** A media group that the user is editing. */
interface EditedMediaGroup {
  readonly stored: StoredMediaGroup
  /**
   * Keys of media that are not in this database. Another device may have them, so they stay behind the item that they followed.
   */
  readonly missingKeys: readonly string[]
  readonly category: 'image' | 'audio' | 'file'
  readonly items: readonly GroupItem[]
  /** Id of the group's layout (`MediaGroupTemplate`), or an empty string if it has none. */
  readonly template: string
  /** Styles by the keys of the items. */
  readonly styles: Readonly<Record<string, QuillImageStyle>>
  /** Style of the item if it is the only one. */
  readonly style: QuillImageStyle
}

export type MediaGroupEdit =
  | { readonly kind: 'move'; readonly from: number; readonly to: number }
  | { readonly kind: 'remove'; readonly key: string }
  | { readonly kind: 'add'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'choose template'; readonly id: string }
  | { readonly kind: 'restyle'; readonly key: string; readonly style: QuillImageStyle }

export function toEditedMediaGroup(
  stored: StoredMediaGroup,
  medias: readonly DiaryMedia[],
): EditedMediaGroup {
  const { mediaKeys, mediaType, layoutTemplate, mediaStyles } = stored.data
  const category = MediaType.mediaGroupCategory(mediaType)
  const read = (text: string) => withAllowedRatio(category, ImageEmbedHelper.parseImageStyle(text))
  return {
    stored,
    missingKeys: mediaKeys.filter((key) => !findMedia(medias, key)),
    category,
    items: mediaKeys.flatMap((key) => {
      const media = findMedia(medias, key)
      return media ? { key, media } : []
    }),
    template: layoutTemplate,
    styles: Object.fromEntries(Object.entries(mediaStyles).map(([key, text]) => [key, read(text)])),
    style: category !== 'image' && stored.style === '' ? defaultStyle(category) : read(stored.style),
  }
}

export function applyMediaGroupEdit(group: EditedMediaGroup, step: MediaGroupEdit): EditedMediaGroup {
  const { items, styles } = group
  switch (step.kind) {
    case 'move': {
      const moved = items[step.from]
      return moved ? { ...group, items: items.toSpliced(step.from, 1).toSpliced(step.to, 0, moved) } : group
    }
    case 'remove':
      return withItems(
        group,
        items.filter(({ key }) => key !== step.key),
      )
    case 'add': {
      const newItems = step.medias.map((media) => ({ key: mediaKeyOf(media), media }))
      return withItems(
        group,
        [...items, ...newItems.filter(({ key }) => key !== '')].slice(0, maxMediaGroupSize),
      )
    }
    case 'choose template':
      return { ...group, template: step.id }
    case 'restyle': {
      const style = withAllowedRatio(group.category, step.style)
      if (items.length === 1) return { ...group, style }
      return { ...group, styles: { ...styles, [step.key]: style } }
    }
  }
}

/** Returns the style that the user can change for an item, or undefined if the layout leaves no choice. */
export function editableStyleOf(
  group: EditedMediaGroup,
  { key, media }: GroupItem,
): QuillImageStyle | undefined {
  const { category, items, styles, style, template } = group
  if (category === 'image' && !MediaType.isPhoto(media.mediaType)) return undefined
  if (items.length === 1) return style
  const chosen = MediaGroupTemplate.fromId(template)
  const isOneColumn = category !== 'image' || (chosen && MediaGroupTemplate.isColumnLayout(chosen))
  return isOneColumn ? (styles[key] ?? defaultStyle(category)) : undefined
}

/** Returns the group as it is to be written into the text. */
export function toStoredMediaGroup({
  stored,
  missingKeys,
  category,
  items,
  template,
  styles,
  style,
}: EditedMediaGroup): StoredMediaGroup {
  return {
    data: MediaGroupData.of({
      mediaKeys: insertMissingKeys(
        items.map(({ key }) => key),
        stored.data.mediaKeys,
        missingKeys,
      ),
      mediaType: category,
      layoutTemplate: template,
      mediaStyles: Object.fromEntries(
        Object.entries(styles).map(([key, own]) => [key, ImageEmbedHelper.replaceImageStyle('', own)]),
      ),
    }),
    style: ImageEmbedHelper.replaceImageStyle(stored.style, style),
  }
}

function insertMissingKeys(
  keys: readonly string[],
  before: readonly string[],
  missingKeys: readonly string[],
): string[] {
  const all = [...keys]
  for (const key of missingKeys) all.splice(all.indexOf(before[before.indexOf(key) - 1] ?? '') + 1, 0, key)
  return all
}

/** A layout that the user has chosen stays until the number of items changes. */
function withItems(group: EditedMediaGroup, items: readonly GroupItem[]): EditedMediaGroup {
  const chosen = MediaGroupTemplate.fromId(group.template)
  const fitsLayout = chosen?.count === items.length
  const template = fitsLayout ? group.template : MediaGroupTemplate.defaultForCount(items.length).id
  return { ...group, items, template }
}

/** Recordings and files are shown as cards, which have no aspect ratio. */
const withAllowedRatio = (category: EditedMediaGroup['category'], style: QuillImageStyle): QuillImageStyle =>
  category === 'image' ? style : { ...style, ratio: -1 }

const defaultStyle = (category: EditedMediaGroup['category']): QuillImageStyle => ({
  ...defaultImageStyle,
  showBorder: category !== 'image',
})
