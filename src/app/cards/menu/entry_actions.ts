import { ArchiveIcon } from '@phosphor-icons/react/Archive'
import { ArrowCounterClockwiseIcon } from '@phosphor-icons/react/ArrowCounterClockwise'
import { BookOpenIcon } from '@phosphor-icons/react/BookOpen'
import { ChatCircleDotsIcon } from '@phosphor-icons/react/ChatCircleDots'
import { CopyIcon } from '@phosphor-icons/react/Copy'
import { DownloadSimpleIcon } from '@phosphor-icons/react/DownloadSimple'
import { ExportIcon } from '@phosphor-icons/react/Export'
import { EyeSlashIcon } from '@phosphor-icons/react/EyeSlash'
import { FileTextIcon } from '@phosphor-icons/react/FileText'
import { ListChecksIcon } from '@phosphor-icons/react/ListChecks'
import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { PushPinIcon } from '@phosphor-icons/react/PushPin'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { core } from '#app/bridge/core.ts'
import { plainText } from '#app/cards/body/body_text.ts'
import { disintegrate } from '#app/cards/disintegration/disintegrate.ts'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { DateTimeHelper } from '#app/navigation/ask_for_date_and_time/date_time_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { createComment } from '#app/state/comments/save_comment.ts'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { DiaryDraftHelper } from '#app/state/editing/legacy_draft.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { diarySelectorProvider } from '#app/state/selection/diary_selector.ts'
import { trashDiaryProvider } from '#app/state/trash/trash_diary.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { CardAction } from './card_action.ts'

export const copyText: CardAction = {
  icon: CopyIcon,
  title: () => S.copyToClipboard,
  isAvailable: ({ diary }) => plainText(diary.event) !== '',
  run: ({ diary }) => ClipboardHelper.copy(plainText(diary.event)),
}

/** Copies a link that contains the entry's text. Another user can open it to add the text as a template. */
export const copyEntryAsTemplateLink: CardAction = {
  icon: FileTextIcon,
  title: () => S.copyAsTemplate,
  run: ({ diary }) => ClipboardHelper.copy(SchemaHelper.toTemplateSchema({ name: '', content: diary.event })),
}

/**
 * Seals an opened time capsule again until another day. The entry disappears from the list, and gets a comment that names the
 * old and the new day.
 */
export const reburyTimeCapsule: CardAction = {
  icon: ArchiveIcon,
  title: () => S.reburyTimeCapsule,
  isAvailable: ({ diary, type }) => diary.isCapsule && type !== 'review',
  async run({ diary, ref }) {
    const today = TimeHelper.getUtcDate()
    const tomorrow = CalendarDay.addDays(today, 1)
    const time = await DateTimeHelper.showDateTimePicker({
      firstDate: tomorrow,
      initialDate: tomorrow,
      lastDate: CalendarDay.of(2500, 1, 1),
    })
    if (time === null) return
    const date = CalendarDay.ofInstant(time)
    const days = [diary.date, today, date].map(TimeHelper.formatYMD) as [string, string, string]
    const comment = createComment(diary.id, S.timeCapsuleReburyComment(...days))
    await saveOrToast(async () => {
      const sealed = await core.diaryPieceDao.reburyCapsule(diary.id, { date, time }, comment)
      if (sealed) ref.notifier(diaryCacheProvider).put(sealed)
      ref.notifier(homeDiaryListProvider).removeDiary(diary)
    })
  },
}

/** Opens the page of a single entry. Only the menu in the random review offers this. */
export const openDetailPage: CardAction = {
  icon: BookOpenIcon,
  title: () => S.viewDetail,
  isAvailable: ({ type }) => type === 'review',
  run: ({ diary, type, ref }) => ref.notifier(diaryDetailProvider).initDiary(diary, type),
}

export const toggleBlur: CardAction = {
  icon: EyeSlashIcon,
  title: ({ diary }) => (diary.blur ? S.cancelBlur : S.blur),
  run: ({ diary, ref }) => ref.notifier(diaryCacheProvider).change(diary, { blur: !diary.blur }),
}

export const addComment: CardAction = {
  icon: ChatCircleDotsIcon,
  title: () => S.comment,
  isAvailable: ({ type }) => type !== 'review',
  run: ({ diary }) => NavigationHelper.addOrEditComment(diary.id),
}

export const startMultiSelect: CardAction = {
  icon: ListChecksIcon,
  title: () => S.multiSelect,
  isAvailable: ({ type }) => type === 'home' || type === 'search',
  run: ({ type, ref }) => ref.notifier(diarySelectorProvider).startSelect(type),
}

export const editEntry: CardAction = {
  icon: PencilSimpleIcon,
  title: () => S.edit,
  async run({ diary }) {
    if (!DiaryDraftHelper.get()) return NavigationHelper.openEditor({ diary })
    // An earlier app version has left an unsaved entry. The user must first decide what becomes of it.
    const wantsDraft = await NavigationHelper.showWarn({
      title: S.warmTipKindTitle,
      content: S.draftDetectedContent,
      confirm: S.viewDraft,
      cancel: S.discardDraft,
    })
    if (wantsDraft === null) return null
    // Without an entry, `openEditor` opens a new one that begins with the draft.
    if (wantsDraft) return NavigationHelper.openEditor()
    DiaryDraftHelper.clear()
    return NavigationHelper.openEditor({ diary })
  },
}

export const pinEntry: CardAction = {
  icon: PushPinIcon,
  title: ({ isPinned }) => (isPinned ? S.tagUnpin : S.tagPin),
  isAvailable: ({ type }) => type !== 'review',
  run({ diary, isPinned, ref }) {
    const pins = ref.notifier(pinDiaryViewModelProvider)
    return isPinned ? pins.removeDiary(diary.id) : pins.addDiary(diary.id)
  },
}

export const shareEntry: CardAction = {
  icon: ExportIcon,
  title: () => S.share,
  run: ({ diary }) => NavigationHelper.goShare([diary.id]),
}

export const saveEntryFiles: CardAction = {
  icon: DownloadSimpleIcon,
  title: () => S.saveFile,
  subtitle: () => S.saveFileDesc,
  isAvailable: ({ diary }) => diary.medias.length > 0,
  run: ({ diary }) => FileHelper.saveMediasToLocal(diary.medias),
}

/** Deletes an entry without asking for confirmation, because it is only moved to the recycle bin. */
export const moveEntryToTrash: CardAction = {
  icon: TrashIcon,
  title: () => S.delete,
  isDestructive: true,
  runsBeforeClosing: true,
  run: ({ diary, ref }) => ref.notifier(deletedDiariesProvider).delete([diary.id], disintegrate(diary.id)),
}

/** Deletes a sealed time capsule. Asks for confirmation first, because the user can't see what is in it. */
export const deleteTimeCapsule: CardAction = {
  ...moveEntryToTrash,
  runsBeforeClosing: undefined,
  async run(card) {
    const isSure = await NavigationHelper.showWarn({
      title: S.warmTipKindTitle,
      content: S.timeCapsuleDeleteConfirm,
      confirm: S.delete,
      cancel: S.cancel,
    })
    if (isSure) await moveEntryToTrash.run(card)
  },
}

export const restoreEntry: CardAction = {
  icon: ArrowCounterClockwiseIcon,
  title: () => S.restore,
  run: ({ diary, ref }) => ref.notifier(trashDiaryProvider).restoreDiary(diary),
}

export const deleteForever: CardAction = {
  icon: TrashIcon,
  title: () => S.deleteForever,
  subtitle: () => S.deleteIrreversibleHint,
  isDestructive: true,
  run: ({ diary, ref }) => ref.notifier(trashDiaryProvider).deleteDiary(diary),
}
