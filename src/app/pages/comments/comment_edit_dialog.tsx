import type { Icon } from '@phosphor-icons/react'
import { FilmStripIcon } from '@phosphor-icons/react/FilmStrip'
import { FolderIcon } from '@phosphor-icons/react/Folder'
import { ImageIcon } from '@phosphor-icons/react/Image'
import { LinkIcon } from '@phosphor-icons/react/Link'
import { MicrophoneIcon } from '@phosphor-icons/react/Microphone'
import { MusicNotesIcon } from '@phosphor-icons/react/MusicNotes'
import { PaperPlaneTiltIcon } from '@phosphor-icons/react/PaperPlaneTilt'
import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { askForImageLink } from '#app/device/ask_for_image_link.ts'
import { MediaHelper } from '#app/device/media_helper.ts'
import { untilMediaArrived } from '#app/device/pending_media.ts'
import { MediaStrip } from '#app/editor/media_strip/media_strip.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { createComment, saveComment } from '#app/state/comments/save_comment.ts'
import { ensureMediaName } from '#app/state/media/ensure_media_name.ts'
import { AppClearView } from '#app/widgets/buttons/app_circle_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SendButton } from '#app/widgets/buttons/send_button.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaOfWebImage } from '#common/records/media/media_of_web_image.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import styles from './comment_edit_dialog.module.css'

interface Props {
  readonly diaryId: string
  readonly comment?: Comment | undefined
}

interface Tool {
  readonly icon: Icon
  readonly label: () => string
  readonly pick: () => Promise<readonly DiaryMedia[]>
}

const tools: readonly Tool[] = [
  { icon: ImageIcon, label: () => S.imageLabel, pick: () => MediaHelper.pickMedia('image') },
  {
    icon: LinkIcon,
    label: () => S.inputLink,
    pick: async () => {
      const link = await askForImageLink()
      return link ? [mediaOfWebImage(link)] : []
    },
  },
  { icon: FilmStripIcon, label: () => S.video, pick: () => MediaHelper.pickMedia('video') },
  { icon: MusicNotesIcon, label: () => S.audio, pick: () => MediaHelper.pickMedia('audio') },
  { icon: FolderIcon, label: () => S.file, pick: () => MediaHelper.pickFiles() },
  {
    icon: MicrophoneIcon,
    label: () => S.record,
    pick: async () => {
      const recording = await NavigationHelper.startRecord()
      return recording ? MediaHelper.addRecording(recording) : []
    },
  },
]

/**
 * Photos and other media of the comment that is being written. They are also kept in browser storage, in case the browser ends
 * the page.
 */
function useStoredMedias(name: string, opened: readonly DiaryMedia[]) {
  const [medias, setMedias] = useState<readonly DiaryMedia[]>(() => {
    const stored = UnsavedWorkStorage.get(name)
    return stored ? JSON.parse(stored) : opened
  })
  useEffect(() => {
    if (medias !== opened) UnsavedWorkStorage.set(name, JSON.stringify(medias))
  }, [name, medias, opened])
  useEffect(() => () => UnsavedWorkStorage.remove(name), [name])
  return [medias, setMedias] as const
}

/** Editor for a comment. It closes when the comment is saved. If saving fails, the user can send the comment again. */
export function CommentEditDialog({ diaryId, comment }: Props) {
  const { layer } = useLayer()
  const field = useRef<HTMLTextAreaElement>(null)
  /** The new comment is created only once, so that a second attempt to save it uses the same id. */
  const [opened] = useState(() => comment ?? createComment(diaryId, ''))
  const name = `comment ${comment?.id ?? diaryId}`
  const [medias, setMedias] = useStoredMedias(`medias of ${name}`, opened.medias)
  useEffect(() => () => UnsavedWorkStorage.remove(name), [name])
  const latestMedias = useRef(medias)
  latestMedias.current = medias
  useConfirmDiscard(() => field.current?.value !== opened.comment || medias !== opened.medias)

  const add = async (pick: Tool['pick']) => {
    const picked = await pick()
    if (picked.length > 0) flushSync(() => setMedias((all) => [...all, ...picked.map(ensureMediaName)]))
  }
  const save = async (text: string) => {
    // Waits for files that the user has chosen and that are still being uploaded to the core.
    await untilMediaArrived()
    const createTime = comment?.createTime ?? now()
    await saveComment({ ...opened, comment: text, medias: latestMedias.current, createTime }, comment ?? null)
  }
  const send = async () => {
    const text = field.current?.value.trimEnd() ?? ''
    try {
      await withLoadingCover('', () => save(text))
      layers.close(layer)
      ToastHelper.showToast(comment ? S.commentEditSuccess : S.commentSuccess)
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.commentEditFailed(localizedErrorText(error)))
    }
  }
  return (
    <div className={styles.sheet}>
      <ScreenReaderTitle text={S.comment} />
      <AppClearView onTap={() => void layers.maybePop()} />
      <textarea
        ref={field}
        className={styles.text}
        defaultValue={UnsavedWorkStorage.get(name) ?? opened.comment}
        onInput={({ currentTarget }) => UnsavedWorkStorage.set(name, currentTarget.value)}
        placeholder={S.commentInputHint}
        aria-label={S.commentInputHint}
        // biome-ignore lint/a11y/noAutofocus: the sheet is opened to write a comment
        autoFocus
      />
      <div className={styles.medias}>
        <MediaStrip
          medias={medias}
          onTap={(media, index) => onTapMedia(media, medias, index)}
          onDelete={(media) => setMedias((all) => all.filter((other) => other !== media))}
          // Media that were added while the user was dragging another one go to the end.
          onReorder={(inOrder) =>
            setMedias((all) => [...inOrder, ...all.filter((media) => !inOrder.includes(media))])
          }
        />
      </div>
      <div className={styles.tools}>
        {tools.map(({ icon: ToolIcon, label, pick }) => (
          <IconButton key={label()} label={label()} onTap={() => void add(pick)}>
            <ToolIcon size={22} />
          </IconButton>
        ))}
        <SendButton label={S.send} onTap={() => void send()}>
          <PaperPlaneTiltIcon size={20} />
        </SendButton>
      </div>
    </div>
  )
}
