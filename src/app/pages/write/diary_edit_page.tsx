import { useEffect, useState } from 'react'
import { BaseQuillEditor } from '#app/editor/base_quill_editor.tsx'
import { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { EntryMediasContext } from '#app/editor/embed_views.tsx'
import { useSignal } from '#app/layers/use_signal.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { editShowRichEditorButtonsProvider } from '#app/state/toolbar/format_buttons_visible.ts'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { S } from '#common/texts/s.ts'
import { AutoSave } from './auto_save.ts'
import { PlaceStarsTagsAndMedia } from './below_text/place_stars_tags_and_media.tsx'
import { DiaryEditAppBar } from './diary_edit_app_bar.tsx'
import styles from './diary_edit_page.module.css'
import { DiaryEditToolbar } from './toolbar/diary_edit_toolbar.tsx'
import { useFocusAndClipboardOffer } from './use_focus_and_clipboard_offer.ts'
import { useSaveBeforeLeave } from './use_save_before_leave.ts'
import { useScrollToNewMedia } from './use_scroll_to_new_media.ts'

/** Page on which the user writes or edits an entry. */
export function DiaryEditPage() {
  const editor = useEditor()
  const medias = useWatch(editMediasProvider)
  const isCapsule = useWatch(diaryEditInfoProvider, (diary) => diary?.isCapsule)
  const isWide = useWatch(secondaryConfigStateProvider, ({ editWidthSameWithCard }) => !editWidthSameWithCard)
  const isFormatting = useWatch(editShowRichEditorButtonsProvider)
  useSaveBeforeLeave()
  useFocusAndClipboardOffer(editor)
  const paper = useScrollToNewMedia(editor, medias)
  return (
    <PageScaffold appBar={<DiaryEditAppBar editor={editor} />} scrollsItself isPaper>
      <div ref={paper} className={styles.paper} data-wide={isWide}>
        <EntryMediasContext value={medias}>
          <BaseQuillEditor
            container={editor}
            placeholder={isCapsule ? S.timeCapsuleEditHint : S.diaryInputPlaceholder}
          />
        </EntryMediasContext>
        {/* The formatting buttons and the keyboard leave too little space for the entry's details. */}
        {!isFormatting && <PlaceStarsTagsAndMedia />}
      </div>
      <DiaryEditToolbar editor={editor} />
    </PageScaffold>
  )
}

/** Creates the text editor with the entry's text, and saves changes automatically. */
function useEditor(): QuillControllerContainer {
  const container = useContainer()
  const info = useNotifier(diaryEditInfoProvider)
  const [{ editor, autoSave }] = useState(() => {
    const autoSave = new AutoSave(info)
    const { articleIndent } = container.read(secondaryConfigStateProvider)
    const body = container.read(diaryEditInfoProvider)?.event ?? ''
    const editor = new QuillControllerContainer(body, { articleIndent, onChange: autoSave.schedule })
    return { editor, autoSave }
  })
  useEffect(() => {
    info.attachEditor(editor)
    return autoSave.listen()
  }, [info, editor, autoSave])
  // Text that the user pastes from another entry can contain photos of that entry. The open entry must get these photos as soon
  // as they are in its text.
  const cards = useSignal(editor.rootBlot.embeds)
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when a card is added or removed
  useEffect(() => info.storeUnsavedText(), [info, cards])
  useEffect(() => () => editor.dispose(), [editor])
  return editor
}
