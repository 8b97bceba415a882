import { type RefObject, useEffect, useRef } from 'react'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Photographs that come in below a long text show that they are there, as far as the cursor stays in sight. */
export function useScrollToNewMedia(
  { quill }: QuillControllerContainer,
  medias: readonly DiaryMedia[],
): RefObject<HTMLDivElement | null> {
  const paper = useRef<HTMLDivElement>(null)
  const count = medias.filter(DiaryMedia.isNotInDiary).length
  const known = useRef(count)
  useEffect(() => {
    const hasMore = count > known.current
    known.current = count
    if (!hasMore) return
    paper.current?.scrollTo({ top: paper.current.scrollHeight })
    if (quill.hasFocus()) quill.scrollSelectionIntoView()
  }, [quill, count])
  return paper
}
