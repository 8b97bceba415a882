import { parseInserts } from '#common/body/body_inserts.ts'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, isSameMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { applyChangedValues, mergeSaveResult } from './merge_save_result.ts'

/**
 * State of an entry that is open in the editor. The page keeps this state in the browser's storage until the entry is saved,
 * see `RecoverableUnsavedEntry`.
 */
export interface Editing {
  /**
   * The entry as the user sees it in the editor. The text is the one that was last read from the editor. Media and tags are in
   * the user's order.
   */
  readonly diary: Diary
  /**
   * The entry as it was when the editor opened it, with the place that the app has filled in since. A comparison with it shows
   * what the user has added.
   */
  readonly opened: Diary
  /** Whether the entry was new when the editor opened. */
  readonly wasNew: boolean
  /**
   * The entry as the database contained it after the last save, or when the editor opened it. Null if it isn't in the database
   * yet.
   */
  readonly stored: Diary | null
  /**
   * The entry that the last save sent, if the connection to the core broke before the save returned. The core may have stored
   * it.
   */
  readonly unconfirmedSave: Diary | null
  /**
   * Keys of photos and other media whose files haven't been copied into the diary's folder yet. A save leaves these media out.
   */
  readonly uncopiedKeys: readonly string[]
  /**
   * Keys of all media that have been in the text since the entry was opened. An undo can bring each of them back. When the user
   * leaves the editor, `keysNotYetInText` are added, so that media which were never inserted count as removed.
   */
  readonly keysEverInText: readonly string[]
  /** Keys of media that were added in order to be inserted into the text, but haven't been in the text yet. */
  readonly keysNotYetInText: readonly string[]
}

/** A change to the entry in the editor, made by the user or resulting from a save or from copying a file. */
export type EditAction =
  | { readonly kind: 'write'; readonly event: string }
  | { readonly kind: 'change'; readonly values: Partial<Diary> }
  /** Sets values that the app has filled in by itself, such as the place. */
  | { readonly kind: 'fill in'; readonly values: Partial<Diary> }
  /** Adds media to the entry. The files of these media must still be copied into the diary's folder. */
  | { readonly kind: 'add media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'remove media'; readonly medias: readonly DiaryMedia[] }
  /** Gives the entry's media another order or other names. Media that are not in the list keep their positions. */
  | { readonly kind: 'arrange media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'copied'; readonly picked: DiaryMedia; readonly copy: DiaryMedia }
  /** The user has chosen which live photos keep their motion, and the videos of these photos are stored. */
  | { readonly kind: 'choose live photos'; readonly photos: readonly DiaryMedia[] }
  /** The connection to the core broke during a save, so the core may or may not have stored the entry. */
  | { readonly kind: 'save interrupted'; readonly sent: Diary }
  /** It is known now that the core hasn't stored the entry of an interrupted save. */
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

/**
 * Shows media below the entry's text if they were added for the text but never inserted into it. Otherwise the user would never
 * see them.
 */
function showUninsertedMedia(diary: Diary): Diary {
  if (!parseInserts(diary.event)) return diary
  const shown = findAllMedia(diary, QuillDocumentHelper.embedImages(diary.event))
  const isInvisible = (media: DiaryMedia) => media.extraInfo?.isInDiary && !shown.has(media)
  if (!diary.medias.some(isInvisible)) return diary
  const medias = diary.medias.map((media) =>
    isInvisible(media) ? withChangedExtraInfo(media, { isInDiary: false }) : media,
  )
  return { ...diary, medias }
}

/**
 * Returns the media that the user has removed from the entry's text. The editor keeps them, because an undo could bring them
 * back, but a save leaves them out.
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

/**
 * Returns the state of the open entry after an action. The result of a save or of copying a file never reverts what the user
 * has changed meanwhile.
 */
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
      // The sorted media may be outdated, from before their files were copied. So only their names and update times are used.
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

/**
 * Copies to a photo only what the user's choice about live photos has changed. The other values in `chosen` may be outdated.
 */
function withMotion(media: DiaryMedia, chosen: DiaryMedia | undefined): DiaryMedia {
  if (!chosen?.extraInfo) return media
  const { name: _, isInDiary: __, ...motion } = chosen.extraInfo
  return withChangedExtraInfo(
    { ...media, mediaType: chosen.mediaType, thumbnailPath: chosen.thumbnailPath },
    motion,
  )
}

/**
 * Adds a photo or other media to the entry. If its key is already taken, the new key gets a number, because the entry's text
 * refers to media by their keys.
 */
function withUniqueKey(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const key = mediaKeyOf(media)
  const isTaken = (name: string) => medias.some((other) => mediaKeyOf(other) === name)
  let uniqueKey = key
  for (let count = 2; isTaken(uniqueKey); count++) uniqueKey = key.replace(/(\.\w+)?$/, ` (${count})$1`)
  if (uniqueKey === key) return [...medias, media]
  return [...medias, withChangedExtraInfo(media, { name: uniqueKey })]
}

function withoutMedia(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const at = medias.findIndex((other) => isSameMedia(other, media))
  return at < 0 ? medias : medias.toSpliced(at, 1)
}
