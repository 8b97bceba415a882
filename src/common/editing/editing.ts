import { insertsOf } from '#common/body/insert.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf, sameMedia } from '#common/records/media/find_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { mergeSaved, withChangesFrom } from './merge_saved.ts'

/** An entry while somebody writes in it. */
export interface Editing {
  /** As the person sees it, its text as of the last look into the editor. The order of media and tags is theirs. */
  readonly diary: Diary
  /** Also with what the diary has filled in by itself since. */
  readonly opened: Diary
  /** It was none before. */
  readonly hasBegunHere: boolean
  /** As the last save left it; null while the diary doesn't have it. */
  readonly stored: Diary | null
  /** What the last save sent when the core ended under it: the diary may have it, although no answer came. */
  readonly unanswered: Diary | null
  /** Keys of media whose files are not in the diary's own folder yet. A save leaves them out. */
  readonly waiting: readonly string[]
  /**
   * Keys of all media that have stood in the text since it was opened, or were to when somebody left: an undo, or whoever
   * stays, can bring each of them there.
   */
  readonly named: readonly string[]
  /** Keys of those that were added for the text and haven't stood there yet. */
  readonly meant: readonly string[]
}

/** What somebody does to an entry, and what becomes of it then. */
export type EditAction =
  | { readonly kind: 'write'; readonly event: string }
  | { readonly kind: 'change'; readonly values: Partial<Diary> }
  /** Nobody has chosen that. */
  | { readonly kind: 'fill in'; readonly values: Partial<Diary> }
  /** Media with files of their own that are still to be copied. */
  | { readonly kind: 'add media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'remove media'; readonly medias: readonly DiaryMedia[] }
  /** The same media in another order or under other names. Those that are not among them keep their places. */
  | { readonly kind: 'arrange media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'copied'; readonly picked: DiaryMedia; readonly copy: DiaryMedia }
  /** It has been said of photos that carry a film which of them move, and their films are in the diary. */
  | { readonly kind: 'told which move'; readonly photos: readonly DiaryMedia[] }
  | { readonly kind: 'lost answer'; readonly sent: Diary }
  /** The diary has nothing of such a save. */
  | { readonly kind: 'no answer' }
  | { readonly kind: 'saved'; readonly sent: Diary; readonly answer: Diary }
  | { readonly kind: 'leave' }

export const beginEditing = (diary: Diary, stored: Diary | null): Editing => ({
  diary: withAllInSight(diary),
  opened: diary,
  hasBegunHere: stored === null,
  stored,
  unanswered: null,
  waiting: [],
  named: QuillDocumentHelper.embedImages(diary.event),
  meant: [],
})

/** What was added for the text and has never come to stand there would belong to the entry unseen. */
function withAllInSight(diary: Diary): Diary {
  if (!insertsOf(diary.event)) return diary
  const shown = mediasIn(diary, QuillDocumentHelper.embedImages(diary.event))
  const isUnseen = (media: DiaryMedia) => media.extraInfo?.isInDiary && !shown.has(media)
  if (!diary.medias.some(isUnseen)) return diary
  const medias = diary.medias.map((media) =>
    isUnseen(media) ? withExtra(media, { isInDiary: false }) : media,
  )
  return { ...diary, medias }
}

/** The media that have left the text, as long as an undo could bring them back. The diary itself has them no more. */
export function lostFromText({ diary, named }: Editing): ReadonlySet<DiaryMedia> {
  const shown = mediasIn(diary, QuillDocumentHelper.embedImages(diary.event))
  const lost = [...mediasIn(diary, named)].filter((media) => media.extraInfo?.isInDiary && !shown.has(media))
  return new Set(lost)
}

const mediasIn = ({ medias }: Diary, keys: readonly string[]) =>
  new Set(keys.flatMap((key) => findMedia(medias, key) ?? []))

/** The next state after a deed. What a save or a copy answers never takes back what was done meanwhile. */
export function edit(editing: Editing, deed: EditAction): Editing {
  const { diary, waiting, named, meant } = editing
  const change = (values: Partial<Diary>): Editing => ({ ...editing, diary: { ...diary, ...values } })
  switch (deed.kind) {
    case 'write': {
      const shown = QuillDocumentHelper.embedImages(deed.event)
      return {
        ...change({ event: deed.event }),
        named: [...new Set([...named, ...shown])],
        meant: meant.filter((key) => !shown.includes(key)),
      }
    }
    case 'change':
      return change(deed.values)
    case 'fill in':
      return { ...change(deed.values), opened: { ...editing.opened, ...deed.values } }
    case 'add media': {
      const added = deed.medias.reduce(withOwnKey, diary.medias)
      const own = added.slice(diary.medias.length)
      const inText = own.filter((media) => media.extraInfo?.isInDiary)
      return {
        ...change({ medias: added }),
        waiting: [...waiting, ...own.map(mediaKeyOf)],
        meant: [...meant, ...inText.map(mediaKeyOf)],
      }
    }
    case 'remove media': {
      const gone = deed.medias.map(mediaKeyOf)
      return {
        ...change({ medias: deed.medias.reduce(without, diary.medias) }),
        waiting: waiting.filter((key) => !gone.includes(key)),
      }
    }
    case 'told which move':
      return change({
        medias: diary.medias.map((media) =>
          withMotion(
            media,
            deed.photos.find((photo) => sameMedia(photo, media)),
          ),
        ),
      })
    case 'arrange media': {
      // Somebody may have taken them up before their files were copied.
      const next = deed.medias.flatMap((taken) => {
        const known = diary.medias.find((media) => sameMedia(media, taken))
        return known ? { ...known, name: taken.name, updateTime: taken.updateTime } : []
      })
      const isArranged = (media: DiaryMedia) => deed.medias.some((other) => sameMedia(other, media))
      return change({
        medias: diary.medias.map((media) => (isArranged(media) ? next.shift() : media) ?? media),
      })
    }
    case 'copied': {
      const { picked, copy } = deed
      const medias = diary.medias.map((media) =>
        sameMedia(media, picked) ? withChangesFrom(media, picked, copy) : media,
      )
      return { ...change({ medias }), waiting: waiting.filter((key) => key !== mediaKeyOf(picked)) }
    }
    case 'lost answer':
      return { ...editing, unanswered: deed.sent }
    case 'no answer':
      return { ...editing, unanswered: null }
    case 'saved':
      return {
        ...editing,
        diary: mergeSaved(diary, deed.sent, deed.answer),
        stored: deed.answer,
        unanswered: null,
      }
    case 'leave':
      return meant.length === 0 ? editing : { ...editing, named: [...named, ...meant], meant: [] }
  }
}

/** Of the photo as it was asked about comes only what the answer has changed. */
function withMotion(media: DiaryMedia, told: DiaryMedia | undefined): DiaryMedia {
  if (!told?.extraInfo) return media
  const { name: _, isInDiary: __, ...motion } = told.extraInfo
  return withExtra({ ...media, mediaType: told.mediaType, thumbnailPath: told.thumbnailPath }, motion)
}

/** Text and lists tell media apart by their keys, so that two of the same name stay two. */
function withOwnKey(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const key = mediaKeyOf(media)
  const isTaken = (name: string) => medias.some((other) => mediaKeyOf(other) === name)
  let own = key
  for (let count = 2; isTaken(own); count++) own = key.replace(/(\.\w+)?$/, ` (${count})$1`)
  if (own === key) return [...medias, media]
  return [...medias, withExtra(media, { name: own })]
}

function without(medias: readonly DiaryMedia[], media: DiaryMedia): readonly DiaryMedia[] {
  const at = medias.findIndex((other) => sameMedia(other, media))
  return at < 0 ? medias : medias.toSpliced(at, 1)
}
