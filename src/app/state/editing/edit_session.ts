import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { UnsavedStorage } from '#app/bridge/unsaved_storage.ts'
import { type EditAction, type Editing, edit } from '#common/editing/editing.ts'
import { isEmptied } from '#common/editing/is_emptied.ts'
import { pendingChanges } from '#common/editing/pending_changes.ts'
import { asSaveResult, reconstructSaveResult } from '#common/editing/reconstruct_save_result.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { now } from '#common/time/clock.ts'

/** Under which a page leaves the entry that somebody writes, as long as the diary hasn't answered for all of it. */
export const unsavedEntryKey = 'writing'

interface Listener {
  /** The entry as it is to be shown. */
  changed(diary: Diary): void
  saved(diary: Diary): void
  /** A save or a copy that nobody waits for. */
  failed(error: unknown): void
}

/** The text under the person's hands. */
export interface TextEditor {
  /** The body, if it was changed since this was last asked. */
  takeChanges(): string | undefined
  /** Puts what was written elsewhere to what stands here, which was `known` a moment ago. */
  takeIn(known: string, elsewhere: string): Promise<void>
}

/**
 * One entry from the moment it is opened until its page is left. Every deed shows at once and is saved soon. Saves go
 * one after the other, each with all that the person sees by then; files are copied meanwhile, and no word waits for them.
 */
export class EditSession {
  readonly #listener: Listener
  readonly #copies = new Map<string, Promise<void>>()
  /** What the core still brings for it: photos of other entries, the films of photos that move. */
  #arriving: Promise<void> = Promise.resolve()
  #editing: Editing
  #editor: TextEditor | undefined
  #last: Promise<unknown> = Promise.resolve()
  #isNextWaiting = false
  /** What was written elsewhere stands in the entry, and not in the editor yet: there it would look deleted. */
  #isTakingIn = false
  /** What the save has sent that runs now. */
  #sent: Diary | null = null

  constructor(editing: Editing, listener: Listener) {
    this.#editing = editing
    this.#listener = listener
  }

  attachEditor(editor: TextEditor): void {
    this.#editor = editor
  }

  get isNew(): boolean {
    return this.#editing.stored === null
  }

  /**
   * All of it, as long as the diary doesn't have it as the person sees it. What a save has changed that is still on its
   * way may have been taken back meanwhile.
   */
  get unsaved(): Editing | undefined {
    const unanswered = this.#sent ?? this.#editing.unanswered
    if (!unanswered && !this.isCopying && !pendingChanges(this.#editing, now())) return undefined
    return { ...this.#editing, unanswered }
  }

  /** What the next page has to go on with if this one ends now: an emptied entry is still to go. */
  get unfinished(): Editing | undefined {
    return this.unsaved ?? (!this.isNew && isEmptied(this.#editing) ? this.#editing : undefined)
  }

  /** Photos are on their way into the diary. */
  get isCopying(): boolean {
    return this.#editing.waiting.length > 0
  }

  isNewlyAdded(media: DiaryMedia): boolean {
    return !this.#editing.opened.medias.some((known) => mediaKeyOf(known) === mediaKeyOf(media))
  }

  do(deed: EditAction): void {
    this.takeText()
    this.#take(deed)
    if (deed.kind === 'add media') {
      for (const key of this.#editing.waiting) this.#copy(key).catch((error) => this.#listener.failed(error))
    }
    this.autoSave()
  }

  /** The person has said of photos with a film which of them move. The others may be made smaller from now on. */
  tellWhichMove(photos: readonly DiaryMedia[]): void {
    const { id, time } = this.#editing.diary
    const store = (photo: DiaryMedia) => {
      const told = withExtra({ ...photo, diary: id }, { isPotentialLivePhoto: false })
      return retryCall(() => core.media.saveToLocal(told, time))
    }
    this.#bring(async () =>
      this.do({ kind: 'told which move', photos: await Promise.all(photos.map(store)) }),
    )
  }

  /** Saves after the save that runs now, if there is one, and once for all that ask for it meanwhile. */
  autoSave(): void {
    this.takeText()
    if (this.#isNextWaiting) return
    this.#isNextWaiting = true
    const save = () => {
      this.#isNextWaiting = false
      return this.#save()
    }
    this.#queue(save).catch((error) => this.#listener.failed(error))
  }

  /** Shows what has come into the entry since, as from the page before this one, without waiting for the next save. */
  lookAgain(): void {
    const look = async () => {
      const { diary, stored } = this.#editing
      const found = stored && (await core.diaryPieceDao.queryDiaryById(diary.id))
      if (found && !isDeepEqual(found, stored)) await this.#hear(stored, asSaveResult(stored, found))
    }
    this.#queue(() => retryCall(look)).catch((error) => this.#listener.failed(error))
  }

  /**
   * Saves everything that the person sees, waits for the files, and takes away what has been deleted from the text.
   * Throws when something of it could not be kept. An entry that began here and was emptied again goes.
   */
  async leave(): Promise<void> {
    // Somebody may write on until the page closes.
    do {
      await this.#saveAll()
      if (this.isNew || !isEmptied(this.#editing)) continue
      await retryCall(() => core.diaryPieceDao.removeEmptied(this.#editing, now(), UnsavedStorage.all()))
    } while (this.#hasNewWords())
  }

  #hasNewWords(): boolean {
    this.takeText()
    const { diary, stored } = this.#editing
    return diary.event !== (stored?.event ?? '')
  }

  async #saveAll(): Promise<void> {
    this.takeText()
    await this.#arriving
    const copies = await Promise.allSettled(this.#editing.waiting.map((key) => this.#copy(key)))
    await this.#queue(() => {
      this.takeText()
      this.#take({ kind: 'leave' })
      return this.#save()
    })
    const failed = copies.find((copy) => copy.status === 'rejected')
    if (failed) throw failed.reason
  }

  #take(deed: EditAction): void {
    this.#editing = edit(this.#editing, deed)
    this.#listener.changed(this.#editing.diary)
  }

  /** Brings what is written by now into the entry. */
  takeText(): void {
    const event = this.#isTakingIn ? undefined : this.#editor?.takeChanges()
    if (event === undefined) return
    const known = new Set(this.#editing.named)
    this.#take({ kind: 'write', event })
    const { named, diary } = this.#editing
    const missing = named.filter((key) => !known.has(key) && !findMedia(diary.medias, key))
    if (missing.length === 0) return
    this.#bring(() => this.#bringPhotos(missing))
  }

  #bring(work: () => Promise<void>): void {
    this.#arriving = this.#arriving.then(work).catch((error) => this.#listener.failed(error))
  }

  /** What was cut or copied from another entry comes with its photos. */
  async #bringPhotos(keys: readonly string[]): Promise<void> {
    const medias = await retryCall(() => core.diaryMediaDao.getMediasByKeys(keys))
    if (medias.length > 0) this.do({ kind: 'add media', medias })
  }

  /** When the core ends under a save, the next core is asked first what it has of it. */
  #save(): Promise<void> {
    return retryCall(
      () => this.#trySave(),
      () => this.#sent && this.#take({ kind: 'lost answer', sent: this.#sent }),
    ).finally(() => {
      this.#sent = null
    })
  }

  async #trySave(): Promise<void> {
    this.#sent = null
    const { diary, unanswered } = this.#editing
    if (unanswered) {
      const answer = reconstructSaveResult(this.#editing, await core.diaryPieceDao.queryDiaryById(diary.id))
      if (answer) await this.#hear(unanswered, answer)
      else this.#take({ kind: 'no answer' })
    }
    this.takeText()
    const { stored } = this.#editing
    const sent = pendingChanges(this.#editing, now())
    if (!sent) return
    this.#sent = sent
    const answer = await core.diaryPieceDao.saveDiary(sent, stored)
    this.#sent = null
    await this.#hear(sent, answer)
  }

  async #hear(sent: Diary, answer: Diary): Promise<void> {
    this.#isTakingIn = answer.event !== sent.event
    this.#take({ kind: 'saved', sent, answer })
    try {
      if (this.#isTakingIn) await this.#editor?.takeIn(sent.event, answer.event)
    } finally {
      this.#isTakingIn = false
    }
    this.#listener.saved(answer)
  }

  #queue(save: () => Promise<void>): Promise<void> {
    const next = this.#last.then(save)
    this.#last = next.catch(() => {})
    return next
  }

  /** Brings a picked file into the diary's own folder, once for all that ask. What failed is tried again. */
  #copy(key: string): Promise<void> {
    const running = this.#copies.get(key) ?? this.#startCopy(key).finally(() => this.#copies.delete(key))
    this.#copies.set(key, running)
    running.catch(() => {})
    return running
  }

  async #startCopy(key: string): Promise<void> {
    const { id, time, medias } = this.#editing.diary
    const media = medias.find((known) => mediaKeyOf(known) === key)
    // Taken off again before its turn came.
    if (!media) return
    const picked = { ...media, diary: id }
    const copy = await retryCall(() => core.media.saveToLocal(picked, time))
    // The page hears of it with the save: five hundred copies that each drew it anew would hold it up for long.
    this.#editing = edit(this.#editing, { kind: 'copied', picked, copy })
    this.autoSave()
  }
}
