import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { applyEdit, type EditAction, type Editing, mediaRemovedFromText } from '#common/editing/editing.ts'
import { entryToSave } from '#common/editing/entry_to_save.ts'
import { isEmptiedNewEntry } from '#common/editing/is_emptied_new_entry.ts'
import { recoverLostSaveResult, toSaveResult } from '#common/editing/recover_lost_save_result.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { now } from '#common/time/clock.ts'

/**
 * Kind of the `WorkForNextPage` that contains the unsaved entry. The page removes this work once the core has confirmed the
 * save.
 */
export const unsavedEntryWorkKind = 'writing'

interface Listener {
  /** Called with the entry as the page must show it now. */
  changed(diary: Diary): void
  saved(diary: Diary): void
  /** Called when a save or the copying of a file fails and no caller waits for the result. */
  failed(error: unknown): void
}

/** The methods of the text editor that `EditSession` calls. */
export interface TextEditor {
  /** Returns the text if it has changed since the last call. */
  takeChanges(): string | undefined
  /**
   * Merges a newer stored text (`elsewhere`) into the editor, for example from another device. `known` is the text that the
   * editor had when it was saved.
   */
  mergeText(known: string, elsewhere: string): Promise<void>
}

/**
 * Edits one entry from the moment it is opened until the user leaves it. Every change shows at once and is saved soon. Saves
 * run one after another, and each contains everything that the user sees by then. Files are copied in parallel, so that no text
 * has to wait for them.
 */
export class EditSession {
  readonly #listener: Listener
  readonly #copies = new Map<string, Promise<void>>()
  /** Files still being copied into this entry: photos from other entries, videos of live photos. */
  #pendingFiles: Promise<void> = Promise.resolve()
  #editing: Editing
  #editor: TextEditor | undefined
  #lastSave: Promise<unknown> = Promise.resolve()
  #isNextWaiting = false
  /**
   * Whether text from another device or page is in the entry, but not in the editor yet. Reading the editor now would delete
   * that text.
   */
  #isMerging = false
  /** The version sent by the save in progress, or null. */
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
   * The whole editing state if the core doesn't have all of it yet. It counts as unsaved while a save is in progress, because
   * the user may have undone the sent change meanwhile.
   */
  get unsaved(): Editing | undefined {
    const unconfirmedSave = this.#sent ?? this.#editing.unconfirmedSave
    if (!unconfirmedSave && !this.isCopying && !entryToSave(this.#editing, now())) return undefined
    return { ...this.#editing, unconfirmedSave }
  }

  /**
   * The editing state that the next page must save if this page ends now. An emptied entry must still be deleted, even if
   * everything is saved.
   */
  get unfinished(): Editing | undefined {
    return this.unsaved ?? (!this.isNew && isEmptiedNewEntry(this.#editing) ? this.#editing : undefined)
  }

  /** Whether photos are still being copied into the diary. */
  get isCopying(): boolean {
    return this.#editing.uncopiedKeys.length > 0
  }

  /** Keys of the media that the user has added since the entry was opened and hasn't removed from the text again. */
  get newMediaKeys(): ReadonlySet<string> {
    const { diary, opened } = this.#editing
    const removed = mediaRemovedFromText(this.#editing)
    const keys = new Set(diary.medias.filter((media) => !removed.has(media)).map(mediaKeyOf))
    for (const media of opened.medias) keys.delete(mediaKeyOf(media))
    return keys
  }

  apply(action: EditAction): void {
    this.readText()
    this.#apply(action)
    if (action.kind === 'add media') {
      for (const key of this.#editing.uncopiedKeys)
        this.#copy(key).catch((error) => this.#listener.failed(error))
    }
    this.autoSave()
  }

  /** Stores which photos stay live photos. The rest may now be compressed. */
  storeLivePhotoChoice(photos: readonly DiaryMedia[]): void {
    const { id, time } = this.#editing.diary
    const store = (photo: DiaryMedia) => {
      const decided = withChangedExtraInfo({ ...photo, diary: id }, { isPotentialLivePhoto: false })
      return retryCall(() => core.media.saveToLocal(decided, time))
    }
    this.#addFiles(async () =>
      this.apply({ kind: 'choose live photos', photos: await Promise.all(photos.map(store)) }),
    )
  }

  /** Saves the entry after the save in progress, if there is one. All calls until then share one save. */
  autoSave(): void {
    this.readText()
    if (this.#isNextWaiting) return
    this.#isNextWaiting = true
    const save = () => {
      this.#isNextWaiting = false
      return this.#save()
    }
    this.#queue(save).catch((error) => this.#listener.failed(error))
  }

  /**
   * Reads the stored entry again and shows what has changed in it, for example by an earlier page, without waiting for the next
   * save.
   */
  reload(): void {
    const readAgain = async () => {
      const { diary, stored } = this.#editing
      const found = stored && (await core.diaryPieceDao.queryDiaryById(diary.id))
      if (found && !isDeepEqual(found, stored)) await this.#mergeResult(stored, toSaveResult(stored, found))
    }
    this.#queue(() => retryCall(readAgain)).catch((error) => this.#listener.failed(error))
  }

  /**
   * Saves everything that the user sees, waits for the files, and removes media that the text no longer contains. Throws if
   * something couldn't be saved. Deletes an entry that was created here and emptied again.
   */
  async leave(): Promise<void> {
    // Repeats the save if there is new text, because the user can continue to write until the page closes.
    do {
      await this.#finish()
      if (this.isNew || !isEmptiedNewEntry(this.#editing)) continue
      await retryCall(() => core.diaryPieceDao.removeEmptied(this.#editing, now(), UnsavedWorkStorage.all()))
    } while (this.#hasNewText())
  }

  #hasNewText(): boolean {
    this.readText()
    const { diary, stored } = this.#editing
    return diary.event !== (stored?.event ?? '')
  }

  async #finish(): Promise<void> {
    this.readText()
    await this.#pendingFiles
    const copies = await Promise.allSettled(this.#editing.uncopiedKeys.map((key) => this.#copy(key)))
    await this.#queue(() => {
      this.readText()
      this.#apply({ kind: 'leave' })
      return this.#save()
    })
    const failed = copies.find((copy) => copy.status === 'rejected')
    if (failed) throw failed.reason
  }

  #apply(action: EditAction): void {
    this.#editing = applyEdit(this.#editing, action)
    this.#listener.changed(this.#editing.diary)
  }

  /** Reads the current text from the editor into the entry. */
  readText(): void {
    const event = this.#isMerging ? undefined : this.#editor?.takeChanges()
    if (event === undefined) return
    const known = new Set(this.#editing.keysEverInText)
    this.#apply({ kind: 'write', event })
    const { keysEverInText, diary } = this.#editing
    const missing = keysEverInText.filter((key) => !known.has(key) && !findMedia(diary.medias, key))
    if (missing.length === 0) return
    this.#addFiles(() => this.#addPastedPhotos(missing))
  }

  #addFiles(work: () => Promise<void>): void {
    this.#pendingFiles = this.#pendingFiles.then(work).catch((error) => this.#listener.failed(error))
  }

  /** Adds the photos that belong to text which was cut or copied from another entry. */
  async #addPastedPhotos(keys: readonly string[]): Promise<void> {
    const medias = await retryCall(() => core.diaryMediaDao.getMediasByKeys(keys))
    if (medias.length > 0) this.apply({ kind: 'add media', medias })
  }

  /** If the connection is lost during a save, the next attempt first checks whether the core has executed it. */
  #save(): Promise<void> {
    return retryCall(
      () => this.#trySave(),
      () => this.#sent && this.#apply({ kind: 'save interrupted', sent: this.#sent }),
    ).finally(() => {
      this.#sent = null
    })
  }

  async #trySave(): Promise<void> {
    this.#sent = null
    const { diary, unconfirmedSave } = this.#editing
    if (unconfirmedSave) {
      const result = recoverLostSaveResult(this.#editing, await core.diaryPieceDao.queryDiaryById(diary.id))
      if (result) await this.#mergeResult(unconfirmedSave, result)
      else this.#apply({ kind: 'save not executed' })
    }
    this.readText()
    const { stored } = this.#editing
    const sent = entryToSave(this.#editing, now())
    if (!sent) return
    this.#sent = sent
    const result = await core.diaryPieceDao.saveDiary(sent, stored)
    this.#sent = null
    await this.#mergeResult(sent, result)
  }

  async #mergeResult(sent: Diary, result: Diary): Promise<void> {
    this.#isMerging = result.event !== sent.event
    this.#apply({ kind: 'saved', sent, result })
    try {
      if (this.#isMerging) await this.#editor?.mergeText(sent.event, result.event)
    } finally {
      this.#isMerging = false
    }
    this.#listener.saved(result)
  }

  #queue(save: () => Promise<void>): Promise<void> {
    const next = this.#lastSave.then(save)
    this.#lastSave = next.catch(() => {})
    return next
  }

  /**
   * Copies a picked file into the diary's folder. Calls for the same file share one copy. After an error it can be called
   * again.
   */
  #copy(key: string): Promise<void> {
    const running = this.#copies.get(key) ?? this.#startCopy(key).finally(() => this.#copies.delete(key))
    this.#copies.set(key, running)
    running.catch(() => {})
    return running
  }

  async #startCopy(key: string): Promise<void> {
    const { id, time, medias } = this.#editing.diary
    const media = medias.find((known) => mediaKeyOf(known) === key)
    // The user has removed the media before its copy started.
    if (!media) return
    const picked = { ...media, diary: id }
    const copy = await retryCall(() => core.media.saveToLocal(picked, time))
    // Doesn't call `changed`, because the page would render again after each of 500 copies. The page gets the result with the
    // next save.
    this.#editing = applyEdit(this.#editing, { kind: 'copied', picked, copy })
    this.autoSave()
  }
}
