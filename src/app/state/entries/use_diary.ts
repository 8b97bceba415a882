import { useEffect } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import { diaryCacheProvider } from './diary_cache.ts'

/** The whole entry as it is now, or nothing for the moment in which it comes. */
export function useDiary({ id }: Pick<DiaryOutline, 'id'>): Diary | undefined {
  const known = useNotifier(diaryCacheProvider)
  const diary = useWatch(diaryCacheProvider, (diaries) => diaries.get(id))
  const isMissing = diary === undefined
  useEffect(() => {
    if (isMissing) known.want([id])
  }, [known, id, isMissing])
  return diary
}
