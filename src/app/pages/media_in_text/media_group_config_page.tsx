/*
 * Edits a media group as a draft and returns it in stored form when the sheet closes. Every change
 * of the draft is an action for the reducer `applyMediaGroupEdit`, and each render converts the
 * result back with `toStoredMediaGroup` for the preview and for the answer. Newly picked media
 * take a second path as well: they are added to the entry itself at once, and `onAdded` reports
 * them so that the caller can undo this. Picking and confirming are asynchronous and may overlap,
 * which is why the newest result is also kept in a ref.
 */
import { DotsSixVerticalIcon } from '@phosphor-icons/react/DotsSixVertical'
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { SlidersHorizontalIcon } from '@phosphor-icons/react/SlidersHorizontal'
import { XIcon } from '@phosphor-icons/react/X'
import { type MouseEvent, useReducer, useRef } from 'react'
import { flushSync } from 'react-dom'
import { askWhichPhotosStayLive } from '#app/device/ask_which_photos_stay_live.ts'
import { untilMediaArrived } from '#app/device/pending_media.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { dragHandle, ReorderableItem, ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { onTapMediaInText } from '#app/widgets/media/on_tap_media.ts'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { MediaGroupLayoutWidget } from '#app/widgets/pictures/media_group_layout_widget.tsx'
import {
  applyMediaGroupEdit,
  editableStyleOf,
  maxMediaGroupSize,
  type StoredMediaGroup,
  toEditedMediaGroup,
  toStoredMediaGroup,
} from '#common/editing/apply_media_group_edit.ts'
import type { QuillImageStyle } from '#common/pictures/image_embed_helper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { ImageEmbedAdjustView } from './image_embed_adjust_view.tsx'
import styles from './media_group_config_page.module.css'
import { MediaGroupTemplateSelector } from './media_group_template_selector.tsx'
import { pickMediaForGroup } from './pick_media_for_group.ts'

interface Props {
  readonly group: StoredMediaGroup
  /** All media of the entry. */
  readonly medias: readonly DiaryMedia[]
  /** Called with media that the user has added to the entry for this group. */
  readonly onAdded: (medias: readonly DiaryMedia[]) => void
}

/**
 * Sheet to edit a group of media within the entry's text. It returns the changed group. If that has no media, the caller must
 * remove the group from the text.
 */
export function MediaGroupConfigPage({ group: stored, medias, onAdded }: Props) {
  const { layer, titleId } = useLayer()
  const edit = useNotifier(editMediasProvider)
  // The draft is built once, from the props of the first render. Later changes of `medias`, such
  // as those caused by adding media here, don't reset it.
  const [group, change] = useReducer(applyMediaGroupEdit, undefined, () => toEditedMediaGroup(stored, medias))
  const { category, items } = group
  const changed = toStoredMediaGroup(group)
  // Holds the group of the newest render for functions that continue after an `await`. Their own
  // `changed` is still the one from the render in which they were created.
  const latest = useRef(changed)
  latest.current = changed
  const shown = items.map(({ media }) => media)

  /** Closes the sheet for the media group, even if a question about the added media has opened on top of it. */
  const closeWith = (group: StoredMediaGroup) => layers.close(layer, group)
  // Starts from the stored group and not from the draft, so the returned group differs from the
  // original only in its empty list of keys. It doesn't ask here; the sheet just closes with that
  // answer.
  const removeAll = () => closeWith({ ...stored, data: { ...stored.data, mediaKeys: [] } })
  const remove = async (key: string) => {
    const dialog = { title: S.removeMediaItem, content: S.removeMediaItemConfirm, confirm: S.remove }
    if (!(await NavigationHelper.showWarn(dialog))) return
    // Without its last item the group has no reason to stay open for editing, so the sheet closes
    // with an empty group instead of showing an empty list. With two or more items, only the draft
    // changes.
    if (items.length === 1) removeAll()
    else change({ kind: 'remove', key })
  }
  const add = async ({ currentTarget }: MouseEvent<HTMLElement>) => {
    // The second argument is the number of free places: with 4 items it is the maximum minus 4.
    // The add button is disabled at the maximum, so at least one place is free when it is tapped.
    const picked = await pickMediaForGroup(category, maxMediaGroupSize - items.length, currentTarget)
    // If the user closed the sheet before the picked media arrived, the media go below the entry's text.
    const isClosed = layer.isClosed
    // Whether the sheet is closed must be checked after the picking, as the user can close it
    // during that time. The result decides which of the two methods adds the media to the entry.
    const added = isClosed ? edit.addMedias(picked) : edit.addInText(picked)
    if (!isClosed) {
      // Reported only while the sheet is open, because the caller compares these media with the
      // group's final keys. After closing, there is no draft left that they could join.
      onAdded(added)
      // Renders immediately, so that `latest.current` already contains the new media when this
      // function goes on. With a normal, delayed render, a `confirm` that is waiting for these
      // files could still read the group without them.
      flushSync(() => change({ kind: 'add', medias: added }))
    }
    // Comes last, so the media are already in the entry and the draft while the user answers.
    await askWhichPhotosStayLive(added)
  }
  const confirm = async () => {
    // Waits for files that the user has chosen and that are still being uploaded to the core.
    await untilMediaArrived()
    // Reads the ref only after waiting. If the user taps confirm with 2 items while a third is
    // still arriving, `changed` from that tap would have 2 items, but the ref can already have 3.
    closeWith(latest.current)
  }
  return (
    <div className={styles.sheet}>
      <header className={styles.header}>
        <button type="button" className={styles.delete} onClick={removeAll}>
          {S.delete}
        </button>
        <h2 id={titleId} className={styles.title}>
          {S.editMediaGroup}
        </h2>
        <button type="button" className={styles.confirm} onClick={() => void confirm()}>
          {S.confirm}
        </button>
      </header>
      <div className={styles.preview}>
        <MediaGroupLayoutWidget
          data={changed.data}
          medias={shown}
          style={changed.style}
          onTapItem={(_, index) => onTapMediaInText(shown, index)}
        />
      </div>
      {category === 'image' && (
        <MediaGroupTemplateSelector
          count={items.length}
          selected={group.template}
          onChange={(id) => change({ kind: 'choose template', id })}
        />
      )}
      <button type="button" className={styles.add} disabled={items.length >= maxMediaGroupSize} onClick={add}>
        <PlusIcon size={22} />
        {S.addMedia}
        <span className={styles.count}>
          {items.length}/{maxMediaGroupSize}
        </span>
      </button>
      <div className={styles.items}>
        <ReorderableList
          ids={items.map(({ key }) => key)}
          onMove={(from, to) => change({ kind: 'move', from, to })}
        >
          {items.map((item, index) => (
            <ReorderableItem key={item.key} id={item.key} className={styles.item}>
              <span className={styles.number}>{index + 1}</span>
              <span className={styles.thumbnail}>
                <MediaGridView media={item.media} />
              </span>
              <span className={styles.name}>{DiaryMedia.title(item.media)}</span>
              <StyleButton
                style={editableStyleOf(group, item)}
                media={item.media}
                onChange={(style) => change({ kind: 'restyle', key: item.key, style })}
              />
              <IconButton label={S.remove} onTap={() => void remove(item.key)}>
                <XIcon size={18} weight="bold" />
              </IconButton>
              <div {...dragHandle}>
                <DotsSixVerticalIcon className={styles.handle} size={22} weight="bold" />
              </div>
            </ReorderableItem>
          ))}
        </ReorderableList>
      </div>
    </div>
  )
}

interface StyleProps {
  /**
   * Undefined if this item's style can't be edited.
   */
  readonly style: QuillImageStyle | undefined
  readonly media: DiaryMedia
  readonly onChange: (style: QuillImageStyle) => void
}

/** Button for the style of a picture or file. It is missing for media that have no style settings. */
function StyleButton({ style, media, onChange }: StyleProps) {
  if (!style) return null
  const adjust = async () => {
    // The sheet gets the current style as its starting point and works on its own copy, so the
    // preview of the group behind it doesn't change during the adjustment.
    const sheet = <ImageEmbedAdjustView media={media} style={style} />
    const next = await NavigationHelper.showBottomDialog<QuillImageStyle>(sheet, {
      halfScreen: true,
      halfScreenHeightPercent: 0.9,
      showDragHandle: true,
    })
    // Closing the sheet without confirming gives no style, and the item then keeps the one it has.
    if (next) onChange(next)
  }
  return (
    <IconButton label={S.imageStyle} onTap={() => void adjust()}>
      <SlidersHorizontalIcon size={20} />
    </IconButton>
  )
}
