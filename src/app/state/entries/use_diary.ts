import { useEffect } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { diaryCacheProvider } from './diary_cache.ts'

/** Returns the complete entry in its current version, or undefined while it is loading. */
export function useDiary({ id }: Pick<DiaryOutline, 'id'>): Diary | undefined {
  const cache = useNotifier(diaryCacheProvider)
  const diary = useWatch(diaryCacheProvider, (diaries) => diaries.get(id))
  const isMissing = diary === undefined
  useEffect(() => {
    if (isMissing) cache.request([id])
  }, [cache, id, isMissing])
  return diary
}
