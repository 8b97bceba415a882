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

/** Maximum number of photos or other media in one group. */
export const maxMediaGroupSize = 9

interface GroupItem {
  readonly key: string
  readonly media: DiaryMedia
}

/** A group of photos or other media, as the text of an entry contains it. */
export interface StoredMediaGroup {
  readonly data: MediaGroupData
  /** CSS style of the group's item, if there is only one. If there are several, `mediaStyles` contains their styles. */
  readonly style: string
}

interface EditedMediaGroup {
  readonly stored: StoredMediaGroup
  /**
   * Keys of media in the group that this database doesn't contain. Another device may have them, so they stay in the group,
   * behind the item that they followed.
   */
  readonly missingKeys: readonly string[]
  readonly category: 'image' | 'audio' | 'file'
  readonly items: readonly GroupItem[]
  /** Id of the media group's layout (`MediaGroupTemplate`), or an empty string if it has none. */
  readonly template: string
  /** Styles of the items in the media group, by their keys. */
  readonly styles: Readonly<Record<string, QuillImageStyle>>
  /** Style that is used if the media group has only one item. */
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

/**
 * Returns the style of an item in a media group, or undefined if the user can't change it. That is so for videos, and in
 * layouts that determine the style.
 */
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

/** Returns an edited media group in the form in which the entry's text stores it. */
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

/**
 * Replaces the items of a media group. The group keeps the layout that the user has chosen, unless the number of items changes.
 */
function withItems(group: EditedMediaGroup, items: readonly GroupItem[]): EditedMediaGroup {
  const chosen = MediaGroupTemplate.fromId(group.template)
  const fitsLayout = chosen?.count === items.length
  const template = fitsLayout ? group.template : MediaGroupTemplate.defaultForCount(items.length).id
  return { ...group, items, template }
}

/** Removes the aspect ratio from the style of recordings and files, because they are shown as cards. */
const withAllowedRatio = (category: EditedMediaGroup['category'], style: QuillImageStyle): QuillImageStyle =>
  category === 'image' ? style : { ...style, ratio: -1 }

const defaultStyle = (category: EditedMediaGroup['category']): QuillImageStyle => ({
  ...defaultImageStyle,
  showBorder: category !== 'image',
})
