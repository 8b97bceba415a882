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
  readonly opened: Diary
  /** As the last save left it; null while the diary doesn't have it. */
  readonly stored: Diary | null
  /** What the last save sent when the core ended under it: the diary may have it, although no answer came. */
  readonly unanswered: Diary | null
  /** Keys of media whose files are not in the diary's own folder yet. A save leaves them out. */
  readonly waiting: readonly string[]
  /** Keys of all media that have stood in the text since it was opened, or were meant for it. */
  readonly named: readonly string[]
}

/** What somebody does to an entry, and what becomes of it then. */
export type Deed =
  | { readonly kind: 'write'; readonly event: string }
  | { readonly kind: 'change'; readonly values: Partial<Diary> }
  /** Media with files of their own that are still to be copied. */
  | { readonly kind: 'add media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'remove media'; readonly medias: readonly DiaryMedia[] }
  /** The same media in another order or under other names. Those that are not among them keep their places. */
  | { readonly kind: 'arrange media'; readonly medias: readonly DiaryMedia[] }
  | { readonly kind: 'copied'; readonly picked: DiaryMedia; readonly copy: DiaryMedia }
  | { readonly kind: 'lost answer'; readonly sent: Diary }
  /** The diary has nothing of such a save. */
  | { readonly kind: 'no answer' }
  | { readonly kind: 'saved'; readonly sent: Diary; readonly answer: Diary }
  | { readonly kind: 'leave' }

export const beginEditing = (diary: Diary, stored: Diary | null): Editing => ({
  diary,
  opened: diary,
  stored,
  unanswered: null,
  waiting: [],
  named: QuillDocumentHelper.embedImages(diary.event),
})

/** The next state after a deed. What a save or a copy answers never takes back what was done meanwhile. */
export function edit(editing: Editing, deed: Deed): Editing {
  const { diary, waiting, named } = editing
  const change = (values: Partial<Diary>): Editing => ({ ...editing, diary: { ...diary, ...values } })
  switch (deed.kind) {
    case 'write':
      return {
        ...change({ event: deed.event }),
        named: [...new Set([...named, ...QuillDocumentHelper.embedImages(deed.event)])],
      }
    case 'change':
      return change(deed.values)
    case 'add media': {
      const added = deed.medias.reduce(withOwnKey, diary.medias)
      const own = added.slice(diary.medias.length)
      const inText = own.filter((media) => media.extraInfo?.isInDiary)
      return {
        ...change({ medias: added }),
        waiting: [...waiting, ...own.map(mediaKeyOf)],
        // Deleted again at once, they would else be in no text that anybody has looked at.
        named: [...named, ...inText.map(mediaKeyOf)],
      }
    }
    case 'remove media':
      return change({ medias: deed.medias.reduce(without, diary.medias) })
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
    case 'leave': {
      // Until now an undo could have brought them back.
      const shown = QuillDocumentHelper.embedImages(diary.event).map((key) => findMedia(diary.medias, key))
      const lost = named.map((key) => findMedia(diary.medias, key)).filter((media) => !shown.includes(media))
      return change({
        medias: diary.medias.filter((media) => !media.extraInfo?.isInDiary || !lost.includes(media)),
      })
    }
  }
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
