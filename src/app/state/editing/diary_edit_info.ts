import { AppHelper } from '#app/bridge/app_helper.ts'
import { BugHelper } from '#app/bridge/bug_helper.ts'
import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { PageHandover } from '#app/bridge/page_handover.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { NewDiary } from '#app/navigation/pages.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { askAfterWriting } from '#app/state/questions/ask_after_writing.ts'
import { PlainBody } from '#common/body/plain_body.ts'
import { beginEditing, type EditAction } from '#common/editing/editing.ts'
import { AppException } from '#common/errors/app_exception.ts'
import { errorText } from '#common/errors/error_text.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { Diary } from '#common/records/entries/diary.ts'
import { TimeCapsule } from '#common/records/entries/time_capsule.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import { DiaryDraftHelper } from './diary_draft_helper.ts'
import { EditSession, type TextEditor, unsavedEntryKey } from './edit_session.ts'

const untilNextTry = 10_000

/** The entry that is being written, as the person sees it, or nothing. All that is done to it goes through here. */
class DiaryEditInfo extends Notifier<Diary | null> {
  #writing: EditSession | undefined
  /** One message is enough for all saves that fail in a row. */
  #hasFailed = false
  #hasSaved = false
  #kept: PageHandover | undefined
  /** The number of the entry that the person wanted last. */
  #wanted = 0

  build(): Diary | null {
    return null
  }

  /**
   * Begins with the entry as it is stored now: the list from which it was opened may be behind. Answers whether it did:
   * who had to wait may have begun to write something else.
   */
  async open(diary: Diary): Promise<boolean> {
    const wanted = ++this.#wanted
    const stored = await core.diaryPieceDao.queryDiaryById(diary.id)
    if (wanted !== this.#wanted) return false
    this.#begin(stored ?? diary, stored)
    return true
  }

  create({ date, isCapsule = false, text = '', tagId = '' }: NewDiary): void {
    this.#wanted++
    const draft = isCapsule || text ? undefined : DiaryDraftHelper.get()
    const time = now()
    const today = DayMs.ofInstant(time)
    const id = IdHelper.uniqueId(AppHelper.facts, time, 'diary_')
    const day = date ?? (isCapsule ? DayMs.addDays(today, 1) : today)
    const diary = Diary.of({
      id,
      event: text && PlainBody.of(text),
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
    this.#begin(diary, null)
    const tagIds = draft?.tags.map((tag) => tag.id) ?? [tagId].filter(Boolean)
    if (tagIds.length > 0) this.chooseTags(tagIds)
    if (draft) this.do({ kind: 'add media', medias: draft.medias })
  }

  /** `EditSession` says what these do. */
  attachEditor(editor: TextEditor): void {
    this.#writing?.attachEditor(editor)
    // Not before: what other programs share is taken in anew when a page ends under it, and would come twice.
    this.#kept = new PageHandover(unsavedEntryKey)
    this.#keep()
  }

  autoSave(): void {
    this.#writing?.autoSave()
  }

  /** What an earlier page has left of an entry is in the diary now. The entry may be open already. */
  hearOfKept = (id: string): void => {
    if (this.state?.id === id) this.#writing?.lookAgain()
  }

  /** Looks into the text. All other changes are kept by themselves. */
  keepUnsaved(): void {
    this.#writing?.takeText()
  }

  async leave(): Promise<void> {
    await this.#writing?.leave()
  }

  /** It has never been saved. */
  get isNew(): boolean {
    return this.#writing?.isNew ?? true
  }

  /** Something isn't saved, and can't be before the page ends. */
  get isAtRisk(): boolean {
    const canSave = connectionState.value === 'open' && !this.#hasFailed && !this.#writing?.isCopying
    return !canSave && this.#writing?.unsaved !== undefined
  }

  isNewlyAdded(media: DiaryMedia): boolean {
    return this.#writing?.isNewlyAdded(media) ?? false
  }

  /** `EditSession` says what it does. */
  tellWhichMove(photos: readonly DiaryMedia[]): void {
    this.#writing?.tellWhichMove(photos)
  }

  do(deed: EditAction): void {
    if (this.#writing) this.#writing.do(deed)
    else BugHelper.report(new AppException(`${deed.kind} when state is null`))
  }

  end(): void {
    this.#kept?.end()
    this.#kept = undefined
    this.#writing = undefined
    const diary = this.state
    this.state = null
    if (!this.#hasSaved) return
    // It is in no list of the days that have come: without a word it would seem lost.
    if (diary && TimeCapsule.isSealedUntilItsDay(diary, now()))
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

  /** 0 to 5; 0 clears it. */
  changeStar(star: number): void {
    this.#change({ star })
  }

  /** The tags that it shall have from now on, in this order. */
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

  /** The empty text takes the place away. */
  changeLocation(location: string, structuredLocation?: DiaryLocationExtra): void {
    if (!this.state) return
    const place = location === '' ? null : (structuredLocation ?? DiaryLocationExtra.typed(location, now()))
    this.#change({ location, extra: { ...this.state.extra, location: place } })
  }

  /** Where the device says that it is written. */
  fillInPlace(place: DiaryLocationExtra): void {
    if (!this.state) return
    const values = { location: place.name, extra: { ...this.state.extra, location: place } }
    this.do({ kind: 'fill in', values })
  }

  /** The time of day stays. */
  changeDate(date: DayMs): void {
    if (!this.state) return
    const clock = new Date(this.state.time)
    const day = new Date(date)
    clock.setFullYear(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
    this.#changeDay(date, clock.getTime() as Millis)
  }

  /** The seconds are those of this moment, so that entries of one minute keep their order. */
  changeTime({ hour, minute }: { readonly hour: number; readonly minute: number }): void {
    if (!this.state) return
    const clock = new Date(now())
    const day = new Date(this.state.date)
    clock.setFullYear(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
    clock.setHours(hour, minute)
    this.#change({ time: clock.getTime() as Millis })
  }

  changeDateTime(time: Millis): void {
    this.#changeDay(DayMs.ofInstant(time), time)
  }

  #changeDay(date: DayMs, time: Millis): void {
    this.#change({ date, time, ...(this.isNew && { festival: this.#festivalOf(date) }) })
  }

  /** An entry keeps the festival of the day on which it is written. */
  #festivalOf(date: DayMs): string {
    const isWanted = this.ref.read(diaryConfigStateProvider).showFestival
    if (!isWanted || date !== DayMs.ofInstant(now())) return ''
    return VomoFestival.festival(this.ref.read(diaryUserStateProvider).birthday)
  }

  #change(values: Partial<Diary>): void {
    this.do({ kind: 'change', values })
  }

  /** In this browser: the page may end at any moment, and the core under any save. */
  #keep(): void {
    const unfinished = this.#writing?.unfinished
    this.#kept?.keep(unfinished && JSON.stringify(unfinished))
  }

  #begin(diary: Diary, stored: Diary | null): void {
    this.#hasFailed = false
    this.#hasSaved = false
    let nextTry: ReturnType<typeof setTimeout> | undefined
    const editing = beginEditing(diary, stored)
    const writing: EditSession = new EditSession(editing, {
      changed: (next) => {
        if (this.#writing !== writing) return
        this.state = next
        this.#keep()
      },
      saved: (diary) => {
        this.#hasFailed = false
        this.#hasSaved = true
        DiaryDraftHelper.clearAfter(diary)
        // The page below shows what was written, and goes to the day of a new entry.
        const list = this.ref.notifier(homeDiaryListProvider)
        if (stored) list.updateDiary(diary)
        else list.addDiary(diary)
      },
      failed: (error) => {
        BugHelper.report(error)
        if (!this.#hasFailed) ToastHelper.showToast(S.saveFailed(errorText(error)))
        this.#hasFailed = true
        // Somebody may have made room meanwhile, and rests now. One try is enough for all saves that have failed.
        clearTimeout(nextTry)
        nextTry = setTimeout(() => this.#writing === writing && this.autoSave(), untilNextTry)
      },
    })
    this.#writing = writing
    this.state = editing.diary
  }
}

export const diaryEditInfoProvider = notifierProvider('diaryEditInfoProvider', () => new DiaryEditInfo())
