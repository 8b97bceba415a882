import { type RefObject, useEffect, useRef } from 'react'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Scrolls to new media that are added below a long text, but keeps the cursor visible. */
export function useScrollToNewMedia(
  { quill }: QuillControllerContainer,
  medias: readonly DiaryMedia[],
): RefObject<HTMLDivElement | null> {
  const paper = useRef<HTMLDivElement>(null)
  const count = medias.filter(DiaryMedia.isNotInDiary).length
  const previousCount = useRef(count)
  useEffect(() => {
    const hasMore = count > previousCount.current
    previousCount.current = count
    if (!hasMore) return
    paper.current?.scrollTo({ top: paper.current.scrollHeight })
    if (quill.hasFocus()) quill.scrollSelectionIntoView()
  }, [quill, count])
  return paper
}
