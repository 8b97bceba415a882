import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { WorkForNextPage } from '#app/bridge/work_for_next_page.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { NewDiary } from '#app/navigation/pages.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { askAfterWriting } from '#app/state/questions/ask_after_writing.ts'
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { beginEditing, type EditAction } from '#common/editing/editing.ts'
import { RecoverableUnsavedEntry } from '#common/editing/recoverable_unsaved_entry.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { Diary } from '#common/records/entries/diary.ts'
import { isSealedUntilItsDay } from '#common/records/entries/is_time_capsule_sealed.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import { EditSession, type TextEditor, unsavedEntryWorkKind } from './edit_session.ts'
import { DiaryDraftHelper } from './legacy_draft.ts'

const retryDelay = 10_000

/**
 * The entry in the editor as the user sees it, or null. All changes to it go through this class. Methods that only forward a
 * call are explained in `EditSession`.
 */
class DiaryEditInfo extends Notifier<Diary | null> {
  #session: EditSession | undefined
  /** Whether the last save has failed. Only the first of several failures in a row shows a toast. */
  #hasFailed = false
  #hasSaved = false
  #workForNextPage: WorkForNextPage | undefined
  /** Number of the latest request to open or create an entry. Results of earlier requests are ignored. */
  #latestRequest = 0

  build(): Diary | null {
    return null
  }

  /**
   * Opens the stored version of an entry, since the list may have an older one. Returns false if the user has opened or created
   * another entry meanwhile.
   */
  async open(diary: Diary): Promise<boolean> {
    const request = ++this.#latestRequest
    const stored = await core.diaryPieceDao.queryDiaryById(diary.id)
    if (request !== this.#latestRequest) return false
    this.#startSession(stored ?? diary, stored)
    return true
  }

  create({ date, isCapsule = false, text = '', tagId = '' }: NewDiary): void {
    this.#latestRequest++
    const draft = isCapsule || text ? undefined : DiaryDraftHelper.get()
    const time = now()
    const today = CalendarDay.ofInstant(time)
    // Another device of the same model may create an entry in the same millisecond. With equal ids, a merge would keep only one.
    const id = IdHelper.uniqueId(AppHelper.facts, time, `diary_${crypto.randomUUID()}`)
    const day = date ?? (isCapsule ? CalendarDay.addDays(today, 1) : today)
    const diary = Diary.of({
      id,
      event: text && bodyFromPlainText(text),
      image: '',
      date: day,
      festival: this.#festivalOf(day),
      time,
      createTime: time,
      updateTime: time,
      mood: '',
      weather: '',
      location: '',
      blur: false,
      star: 0,
      wordCount: 0,
      imageCount: 0,
      isCapsule,
      initEditTagId: tagId,
      ...(draft && { ...draft.diary, id, medias: [] }),
    })
    this.#startSession(diary, null)
    const tagIds = draft?.tags.map((tag) => tag.id) ?? [tagId].filter(Boolean)
    if (tagIds.length > 0) this.chooseTags(tagIds)
    if (draft) this.apply({ kind: 'add media', medias: draft.medias })
  }

  /** Connects the text editor with the open entry. */
  attachEditor(editor: TextEditor): void {
    this.#session?.attachEditor(editor)
    this.keepForNextPage()
  }

  /** From now on, the next page saves what this one can't save before it ends. `attachEditor` calls this, too. */
  keepForNextPage(): void {
    this.#workForNextPage = new WorkForNextPage(unsavedEntryWorkKind)
    this.#storeUnsaved()
  }

  autoSave(): void {
    this.#session?.autoSave()
  }

  /** Called when unsaved content of an earlier page has been saved. If the same entry is open now, shows that content. */
  onRecovered = (id: string): void => {
    if (this.state?.id === id) this.#session?.reload()
  }

  /**
   * Reads the text from the editor and, if it is unsaved, stores it in this browser. Other changes are stored automatically.
   */
  storeUnsavedText(): void {
    this.#session?.readText()
  }

  /**
   * Stores the unsaved entry in this browser and marks it as the final state of this page, so that a recovery may keep its
   * deletions.
   */
  storeFinalState(): void {
    this.storeUnsavedText()
    this.#storeUnsaved(true)
  }

  async leave(): Promise<void> {
    await this.#session?.leave()
  }

  /** Whether the entry has never been saved. */
  get isNew(): boolean {
    return this.#session?.isNew ?? true
  }

  /** Whether there are unsaved changes that can't be saved now, for example because the core isn't connected. */
  get isAtRisk(): boolean {
    const canSave = connectionState.value === 'open' && !this.#hasFailed && !this.#session?.isCopying
    return !canSave && this.#session?.unsaved !== undefined
  }

  /** See `EditSession.newMediaKeys`. */
  get newMediaKeys(): ReadonlySet<string> {
    return this.#session?.newMediaKeys ?? new Set()
  }

  /** See `EditSession.storeLivePhotoChoice`. */
  storeLivePhotoChoice(photos: readonly DiaryMedia[]): void {
    this.#session?.storeLivePhotoChoice(photos)
  }

  apply(action: EditAction): void {
    if (this.#session) this.#session.apply(action)
    else BugHelper.report(new AppException(`${action.kind} when state is null`))
  }

  end(): void {
    this.#workForNextPage?.end()
    this.#workForNextPage = undefined
    this.#session = undefined
    const diary = this.state
    this.state = null
    if (!this.#hasSaved) return
    // Tells the user when the time capsule will open. No list shows a sealed capsule, so the user could think that it is lost.
    if (diary && isSealedUntilItsDay(diary, now()))
      ToastHelper.showToast(
        S.timeCapsuleSummary(TimeHelper.formatYMDByMs(diary.createTime), TimeHelper.formatYMD(diary.date)),
      )
    void core.sync.syncIfDue().catch(() => {})
    void askAfterWriting(this.ref).catch(BugHelper.report)
  }

  changeMood(mood: string): void {
    this.#change({ mood })
  }

  changeWeather(weather: string): void {
    this.#change({ weather })
  }

  /** Changes the number of stars, from 0 to 5. 0 removes them. */
  changeStar(star: number): void {
    this.#change({ star })
  }

  /** Replaces the entry's tags by the given ones, in this order. */
  chooseTags(ids: readonly string[]): void {
    if (!this.state) return
    const { id: diaryId, rels } = this.state
    const linkTo = (tagId: string) => {
      const createTime = now()
      const id = IdHelper.uniqueId(AppHelper.facts, createTime, `diary_tag_${diaryId}_${tagId}_`)
      return DiaryTagRel.of({ id, diaryId, tagId, createTime })
    }
    this.#change({ rels: ids.map((id) => rels.find(({ tagId }) => tagId === id) ?? linkTo(id)) })
  }

  removeTag(id: string): void {
    this.chooseTags(this.state?.rels.flatMap(({ tagId }) => (tagId === id ? [] : tagId)) ?? [])
  }

  /** Changes the entry's place. An empty text removes it. */
  changeLocation(location: string, structuredLocation?: DiaryLocationExtra): void {
    if (!this.state) return
    const place = location === '' ? null : (structuredLocation ?? DiaryLocationExtra.typed(location, now()))
    this.#change({ location, extra: { ...this.state.extra, location: place } })
  }

  /** Fills in the place that the device has found. */
  fillInPlace(place: DiaryLocationExtra): void {
    if (!this.state) return
    const values = { location: place.name, extra: { ...this.state.extra, location: place } }
    this.apply({ kind: 'fill in', values })
  }

  /** Moves the entry to another day, at the same time of day. */
  changeDate(date: CalendarDay): void {
    if (!this.state) return
    const clock = new Date(this.state.time)
    const day = new Date(date)
    clock.setFullYear(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
    this.#changeDay(date, clock.getTime() as Instant)
  }

  /** Uses the seconds of the current time, so that entries of the same minute keep their order. */
  changeTime({ hour, minute }: { readonly hour: number; readonly minute: number }): void {
    if (!this.state) return
    const clock = new Date(now())
    const day = new Date(this.state.date)
    clock.setFullYear(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
    clock.setHours(hour, minute)
    this.#change({ time: clock.getTime() as Instant })
  }

  changeDateTime(time: Instant): void {
    this.#changeDay(CalendarDay.ofInstant(time), time)
  }

  #changeDay(date: CalendarDay, time: Instant): void {
    this.#change({ date, time, ...(this.isNew && { festival: this.#festivalOf(date) }) })
  }

  /** Returns today's festival. An entry for another day gets none. */
  #festivalOf(date: CalendarDay): string {
    const isWanted = this.ref.read(diaryConfigStateProvider).showFestival
    if (!isWanted || date !== CalendarDay.ofInstant(now())) return ''
    return VomoFestival.festival(this.ref.read(diaryUserStateProvider).birthday)
  }

  #change(values: Partial<Diary>): void {
    this.apply({ kind: 'change', values })
  }

  /** Stores unsaved changes in this browser, because the page or the core may end at any moment. */
  #storeUnsaved(isFinal = false): void {
    const unfinished = this.#session?.unfinished
    this.#workForNextPage?.store(unfinished && RecoverableUnsavedEntry.toJsonText({ ...unfinished, isFinal }))
  }

  #startSession(diary: Diary, stored: Diary | null): void {
    this.#hasFailed = false
    this.#hasSaved = false
    let retryTimer: ReturnType<typeof setTimeout> | undefined
    const editing = beginEditing(diary, stored)
    // The next page must still find what the previous session couldn't save. So this session doesn't overwrite it.
    this.#workForNextPage = undefined
    const session: EditSession = new EditSession(editing, {
      changed: (next) => {
        if (this.#session !== session) return
        this.state = next
        this.#storeUnsaved()
      },
      saved: (diary) => {
        this.#hasFailed = false
        this.#hasSaved = true
        DiaryDraftHelper.clearAfter(diary)
        // Updates the home page. For a new entry it switches to the entry's day.
        const list = this.ref.notifier(homeDiaryListProvider)
        if (stored) list.updateDiary(diary)
        else list.addDiary(diary)
      },
      failed: (error) => {
        BugHelper.report(error)
        if (!this.#hasFailed) ToastHelper.showToast(S.saveFailed(localizedErrorText(error)))
        this.#hasFailed = true
        // Tries to save again later, because the user may have freed disk space and stopped writing. One retry is enough for
        // all failed saves.
        clearTimeout(retryTimer)
        retryTimer = setTimeout(() => this.#session === session && this.autoSave(), retryDelay)
      },
    })
    this.#session = session
    this.state = editing.diary
  }
}

export const diaryEditInfoProvider = notifierProvider('diaryEditInfoProvider', () => new DiaryEditInfo())
