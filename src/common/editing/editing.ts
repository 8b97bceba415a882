import { parseInserts } from '#common/body/body_inserts.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, isSameMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withMediaExtra } from '#common/records/media/with_media_extra.ts'
import { applyChangedValues, mergeSaveResult } from './merge_save_result.ts'

/**
 * State of an entry that is open in the editor. The page keeps it in the browser's storage until it is saved, see
 * `UnsavedEntry`.
 */
export interface Editing {
  /**
   * The entry as the user sees it. Its text is as of the last time that it was read from the editor. Media and tags are in the
   * user's order.
   */
  readonly diary: Diary
  /** The entry as it was opened, with the place that the app has filled in since. Shows what the user has added. */
  readonly opened: Diary
  /** Whether the entry was new when the editor opened. */
  readonly wasNew: boolean
  /** The entry as the last save returned it, or null if it isn't in the database. */
  readonly stored: Diary | null
  /** What the last save sent, if the connection to the core broke before it returned. The core may have stored it. */
  readonly unconfirmedSave: Diary | null
  /** Keys of media whose files have not been copied into the diary's folder yet. A save leaves them out. */
  readonly uncopiedKeys: readonly string[]
  /**
   * Keys of all media that have been in the text since the entry was opened. An undo can bring each of them back. When the user
   * leaves the editor, `keysNotYetInText` are added: media that were never inserted then count as removed.
   */
  readonly keysEverInText: readonly string[]
  /** Keys of media that were added for the text but haven't been in it yet. */
  readonly keysNotYetInText: readonly string[]
}

/** A change to an open entry, by the user or as the result of a save or copy. */
export type EditAction =
  | { readonly kind: 'write'; readonly event: string }
  | { readonly kind: 'change'; readonly values: Partial<Diary> }
  /** Values that the app has filled in by itself, such as the place. */
  | { readonly kind: 'fill in'; readonly values: Partial<Diary> }
  /** Media whose own files must still be copied. */
  | { readonly kind: 'add media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'remove media'; readonly medias: readonly DiaryMedia[] }
  /** The entry's media in another order or with other names. Media that are not in this list keep their positions. */
  | { readonly kind: 'arrange media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'copied'; readonly picked: DiaryMedia; readonly copy: DiaryMedia }
  /** The user has chosen which of the live photos keep their motion, and the videos of those are stored. */
  | { readonly kind: 'choose live photos'; readonly photos: readonly DiaryMedia[] }
  /** The connection to the core broke during a save. The core may have stored it. */
  | { readonly kind: 'save interrupted'; readonly sent: Diary }
  /** The core has stored nothing of the interrupted save. */
  | { readonly kind: 'save not executed' }
  | { readonly kind: 'saved'; readonly sent: Diary; readonly result: Diary }
  | { readonly kind: 'leave' }

export const beginEditing = (diary: Diary, stored: Diary | null): Editing => ({
  diary: showUninsertedMedia(diary),
  opened: diary,
  wasNew: stored === null,
  stored,
  unconfirmedSave: null,
  uncopiedKeys: [],
  keysEverInText: QuillDocumentHelper.embedImages(diary.event),
  keysNotYetInText: [],
})

/** Shows media beside the text if they were added for the text but never inserted. Otherwise the user would never see them. */
function showUninsertedMedia(diary: Diary): Diary {
  if (!parseInserts(diary.event)) return diary
  const shown = findAllMedia(diary, QuillDocumentHelper.embedImages(diary.event))
  const isInvisible = (media: DiaryMedia) => media.extraInfo?.isInDiary && !shown.has(media)
  if (!diary.medias.some(isInvisible)) return diary
  const medias = diary.medias.map((media) =>
    isInvisible(media) ? withMediaExtra(media, { isInDiary: false }) : media,
  )
  return { ...diary, medias }
}

/**
 * Returns the media that were removed from the text. They stay as long as an undo could bring them back, but a save leaves them
 * out.
 */
export function mediaRemovedFromText({ diary, keysEverInText }: Editing): ReadonlySet<DiaryMedia> {
  const shown = findAllMedia(diary, QuillDocumentHelper.embedImages(diary.event))
  const removed = [...findAllMedia(diary, keysEverInText)].filter(
    (media) => media.extraInfo?.isInDiary && !shown.has(media),
  )
  return new Set(removed)
}

const findAllMedia = ({ medias }: Diary, keys: readonly string[]) =>
  new Set(keys.flatMap((key) => findMedia(medias, key) ?? []))

/** Returns the next state after an action. The result of a save or a copy never reverts what the user has done meanwhile. */
export function applyEdit(editing: Editing, action: EditAction): Editing {
  const { diary, uncopiedKeys, keysEverInText, keysNotYetInText } = editing
  const change = (values: Partial<Diary>): Editing => ({ ...editing, diary: { ...diary, ...values } })
  switch (action.kind) {
    case 'write': {
      const shown = QuillDocumentHelper.embedImages(action.event)
      return {
        ...change({ event: action.event }),
        keysEverInText: [...new Set([...keysEverInText, ...shown])],
        keysNotYetInText: keysNotYetInText.filter((key) => !shown.includes(key)),
      }
    }
    case 'change':
      return change(action.values)
    case 'fill in':
      return { ...change(action.values), opened: { ...editing.opened, ...action.values } }
    case 'add media': {
      const added = action.medias.reduce(withUniqueKey, diary.medias)
      const own = added.slice(diary.medias.length)
      const inText = own.filter((media) => media.extraInfo?.isInDiary)
      return {
        ...change({ medias: added }),
        uncopiedKeys: [...uncopiedKeys, ...own.map(mediaKeyOf)],
        keysNotYetInText: [...keysNotYetInText, ...inText.map(mediaKeyOf)],
      }
    }
    case 'remove media': {
      const removedKeys = action.medias.map(mediaKeyOf)
      return {
        ...change({ medias: action.medias.reduce(withoutMedia, diary.medias) }),
        uncopiedKeys: uncopiedKeys.filter((key) => !removedKeys.includes(key)),
      }
    }
    case 'choose live photos':
      return change({
        medias: diary.medias.map((media) =>
          withMotion(
            media,
            action.photos.find((photo) => isSameMedia(photo, media)),
          ),
        ),
      })
    case 'arrange media': {
      // The action may contain media as they were before their files were copied, so only name and time are taken from it.
      const next = action.medias.flatMap((arranged) => {
        const known = diary.medias.find((media) => isSameMedia(media, arranged))
        return known ? { ...known, name: arranged.name, updateTime: arranged.updateTime } : []
      })
      const isArranged = (media: DiaryMedia) => action.medias.some((other) => isSameMedia(other, media))
      return change({
        medias: diary.medias.map((media) => (isArranged(media) ? next.shift() : media) ?? media),
      })
    }
    case 'copied': {
      const { picked, copy } = action
      const medias = diary.medias.map((media) =>
        isSameMedia(media, picked) ? applyChangedValues(media, picked, copy) : media,
      )
      return { ...change({ medias }), uncopiedKeys: uncopiedKeys.filter((key) => key !== mediaKeyOf(picked)) }
    }
    case 'save interrupted':
      return { ...editing, unconfirmedSave: action.sent }
    case 'save not executed':
      return { ...editing, unconfirmedSave: null }
    case 'saved':
      return {
        ...editing,
        diary: mergeSaveResult(diary, action.sent, action.result),
        stored: action.result,
        unconfirmedSave: null,
      }
    case 'leave':
      return keysNotYetInText.length === 0
        ? editing
        : { ...editing, keysEverInText: [...keysEverInText, ...keysNotYetInText], keysNotYetInText: [] }
  }
}

/** Copies only what the choice about live photos has changed. All other values in `chosen` are from before the question. */
function withMotion(media: DiaryMedia, chosen: DiaryMedia | undefined): DiaryMedia {
  if (!chosen?.extraInfo) return media
  const { name: _, isInDiary: __, ...motion } = chosen.extraInfo
  return withMediaExtra(
    { ...media, mediaType: chosen.mediaType, thumbnailPath: chosen.thumbnailPath },
    motion,
  )
}

/** Text and lists identify media by their keys, so a second file of the same name gets a number. */
function withUniqueKey(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const key = mediaKeyOf(media)
  const isTaken = (name: string) => medias.some((other) => mediaKeyOf(other) === name)
  let uniqueKey = key
  for (let count = 2; isTaken(uniqueKey); count++) uniqueKey = key.replace(/(\.\w+)?$/, ` (${count})$1`)
  if (uniqueKey === key) return [...medias, media]
  return [...medias, withMediaExtra(media, { name: uniqueKey })]
}

function withoutMedia(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const at = medias.findIndex((other) => isSameMedia(other, media))
  return at < 0 ? medias : medias.toSpliced(at, 1)
}
